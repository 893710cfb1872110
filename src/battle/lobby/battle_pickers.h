// What a battle is about, in the panel that looks for a foe: a row each for its week, song, side and
// difficulty.
#pragma once
#include "catalogue/song.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "online/client/online_player.h"

namespace quorvel {

// As battles call them, in the player's language.
std::string TranslatedName(CharacterSide side);
std::string TranslatedName(Difficulty difficulty);

// Two arrows, and what is chosen between them.
class BattlePicker : public Component {
 public:
  void AllowManualChange(bool allow);  // with the arrows
  void ShowSelection() { Reveal(true); }
  void HideSelection() { Reveal(false); }  // chance will decide, or the foe

 protected:
  void ShowChoice(const std::string& text) { choice->SetText(text); }
  void ShowPicture(const std::string& name);

 private:
  void Reveal(bool isKnown);

  Ref<Label> choice;
  Ref<Object> btnPrev, btnNext;
  Ref<Image> picture;   // of it; may be missing
  Ref<Object> unknown;  // a question mark in its place

  FIELDS(BattlePicker, Component, choice, btnPrev, btnNext, picture, unknown)
};

class CustomBattleCharacterController : public BattlePicker {
 public:
  void ChangeCharacter(CharacterSide to);
  void OnChangeCharacterButtonClicked() { ChangeCharacter(GetFoeCharacter()); }
  CharacterSide GetSelectedCharacter() const { return side; }
  CharacterSide GetFoeCharacter() const { return OtherSide(side); }
  void SetSpriteDictionary(SongPtr of) { song = std::move(of); }  // whose singers they are

 private:
  CharacterSide side = CharacterSide::Boyfriend;
  SongPtr song;

  FIELDS(CustomBattleCharacterController, BattlePicker)
};

class CustomBattleSongController : public BattlePicker {
 public:
  void ChangeSongListByWeek(int weekIndex);  // the song that the player last asked for, or the first one
  void ChangeSong(SongPtr to);
  void OnNextSongButtonClicked() { Step(1); }
  void OnPrevisousSongButtonClicked() { Step(-1); }
  const SongPtr& GetSelectedSong() const { return selectedSong; }

 private:
  void Step(int by);

  Ref<CustomBattleCharacterController> customBattleCharacterController;

  SongPtrs songs;
  SongPtr selectedSong;

  FIELDS(CustomBattleSongController, BattlePicker, customBattleCharacterController)
};

// Weeks go by their places in the catalogue. The arrows lead to those that are open to the player.
class CustomBattleWeekController : public BattlePicker {
 public:
  void ChangeWeek(int week);
  void ChangeWeekByWeekIndex(int index);
  void OnNextWeekButtonClicked() { Step(1); }
  void OnPreviousWeekButtonClicked() { Step(-1); }
  int GetCurrentWeek() const;
  void RandomWeek();

 private:
  void Step(int by);

  Ref<CustomBattleSongController> customBattleSongController;

  int weekIndex = 1;

  FIELDS(CustomBattleWeekController, BattlePicker, customBattleSongController)
};

// The lobby's own: with which a search begins, and for whoever practises alone.
class DifficultyController : public BattlePicker {
 public:
  void SetAllDifficulties(std::vector<Difficulty> list);  // chooses normal, or the first one
  void SetDifficulty(Difficulty to);
  Difficulty GetDifficulty() const { return difficulty; }
  void NextDifficulty() { Step(1); }
  void PreviousDifficulty() { Step(-1); }
  void SetVisibility(bool visible) { Owner().SetActive(visible); }

 private:
  void Step(int by);

  std::vector<Difficulty> allowed{Difficulty::easy, Difficulty::normal, Difficulty::hard};
  Difficulty difficulty = Difficulty::normal;

  FIELDS(DifficultyController, BattlePicker, allowed)
};

// The panel's, where all of them are allowed.
class CustomBattleDifficultyController : public DifficultyController {
 public:
  void ChangeDifficulty(Difficulty to) { SetDifficulty(to); }
  void OnNextDiifficultyButtonClicked() { NextDifficulty(); }
  void OnPreviousDifficultyButtonClicked() { PreviousDifficulty(); }
  Difficulty GetSelectedDifficulty() const { return GetDifficulty(); }

  FIELDS(CustomBattleDifficultyController, DifficultyController)
};

}  // namespace quorvel
