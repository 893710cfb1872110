/*
 * Fills the rows that say what a battle is about, and keeps them in step with each other. A choice
 * flows downwards: a new week loads its songs, the song chosen from them hands its pictures to the
 * row of sides, and that row is set anew. So whoever sets several rows goes from week to song to
 * side, or the later call undoes the earlier one. The difficulty stands apart and has its own list
 * of allowed values. What the player last asked for comes from the shared match settings.
 */
#include "battle/lobby/battle_pickers.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/texts/text_translator.h"
#include "engine/objects/random.h"
#include "engine/widgets/late_picture.h"
#include "online/client/battle_game_configuration.h"

namespace quorvel {

std::string TranslatedName(CharacterSide side) {
  return Translated(side == CharacterSide::Boyfriend ? "Right side" : "Left side");
}

std::string TranslatedName(Difficulty difficulty) {
  // Indexed by the value of the enum, so the order of the names has to follow that of Difficulty,
  // and a new difficulty needs a name here.
  static constexpr const char* names[] = {"Easy", "Normal", "Hard", "Hell"};
  return Translated(names[std::size_t(difficulty)]);
}

REGISTER(BattlePicker)
REGISTER(CustomBattleWeekController, OnNextWeekButtonClicked, OnPreviousWeekButtonClicked)
REGISTER(CustomBattleSongController, OnNextSongButtonClicked, OnPrevisousSongButtonClicked)
REGISTER(CustomBattleCharacterController, OnChangeCharacterButtonClicked)
REGISTER(DifficultyController, NextDifficulty, PreviousDifficulty)
REGISTER(CustomBattleDifficultyController, OnNextDiifficultyButtonClicked, OnPreviousDifficultyButtonClicked)

// ---- a row ----

void BattlePicker::AllowManualChange(bool allow) {
  btnPrev->SetActive(allow);
  btnNext->SetActive(allow);
}

void BattlePicker::Reveal(bool isKnown) {
  // The choice and its picture give way to the question mark together; the text stays set while it
  // is hidden.
  choice->Owner().SetActive(isKnown);
  if (picture) picture->Owner().SetActive(isKnown);
  unknown->SetActive(!isKnown);
}

void BattlePicker::ShowPicture(const std::string& name) { LatePicture::Show(*picture, name); }

// ---- the side ----

void CustomBattleCharacterController::ChangeCharacter(CharacterSide to) {
  side = to;
  const bool isPlayers = side == CharacterSide::Boyfriend;
  ShowChoice(TranslatedName(side));
  // Before a song has been handed over there is just the name of the side, and no picture.
  if (song) ShowPicture((isPlayers ? song->myCharacterIcon : song->opCharacterIcon).name);
}

// ---- the song ----

void CustomBattleSongController::ChangeSongListByWeek(int weekIndex) {
  songs = LevelController::ins->songs.GetSongsByWeekIndex(weekIndex);
  // A week without songs leaves the former song selected, while the list is empty and Step does
  // nothing.
  if (songs.empty()) return;
  const auto& asked = BattleGameConfiguration::Instance().MatchSettings.songId;
  const auto found = std::ranges::find(songs, asked, &Song::id);
  ChangeSong(found == songs.end() ? songs.front() : *found);
}

void CustomBattleSongController::Step(int by) {
  if (songs.empty()) return;
  const auto count = std::ssize(songs);
  const auto at = std::ranges::find(songs, selectedSong) - songs.begin();
  // Adding count keeps the sum from going below zero: with 3 songs, one step back from the first
  // gives (0 - 1 + 3) % 3 = 2, the last.
  ChangeSong(songs[std::size_t((at + by + count) % count)]);
}

void CustomBattleSongController::ChangeSong(SongPtr to) {
  selectedSong = std::move(to);
  ShowChoice(selectedSong->songName);
  const BattleMatchSettings& asked = BattleGameConfiguration::Instance().MatchSettings;
  const bool isAsked = selectedSong->id == asked.songId;
  // The song goes first, because ChangeCharacter takes the picture from it. The side asked for
  // last time returns just with the song it was asked for; any other song starts with Boyfriend.
  customBattleCharacterController->SetSpriteDictionary(selectedSong);
  customBattleCharacterController->ChangeCharacter(isAsked && asked.character ? *asked.character
                                                                              : CharacterSide::Boyfriend);
}

// ---- the week ----

void CustomBattleWeekController::ChangeWeek(int week) {
  const Weeks& weeks = LevelController::ins->weeks;
  // Weeks below 1 count as 1. A week that has no place in the catalogue falls back to place 0 and
  // leaves a warning.
  int index = weeks.GetWeekIndexByWeek(std::max(week, 1));
  if (index < 0 || index >= std::ssize(weeks.GetWeekNumbers())) {
    DebugLog::LogWarning("Invalid week index ", index, " for week ", week, ". Using week index 0.");
    index = 0;
  }
  ChangeWeekByWeekIndex(index);
}

void CustomBattleWeekController::ChangeWeekByWeekIndex(int index) {
  weekIndex = index;
  ShowChoice(Translated("Week {0}", index));
  customBattleSongController->ChangeSongListByWeek(index);
}

// Goes round. Closed weeks may lie between open ones, of which the last may be known to the server alone.
void CustomBattleWeekController::Step(int by) {
  const auto& player = *BattleGameConfiguration::Instance().Player;
  const Weeks& weeks = LevelController::ins->weeks;
  const int last = std::max(1, player.playerTrophy.MaxWeek());  // there may be no songs at all
  int next = weekIndex;
  // The last place ends the walk without being asked whether it is open, so the loop cannot run
  // for ever. With 1, 2 and 5 open and last = 5, a step on from 2 passes 3 and 4 and stops at 5;
  // the next one gives 6, which wraps to 1.
  do {
    next += by;
    if (next < 1 || next > last) next = by > 0 ? 1 : last;
  } while (next != last && !player.IsUnlockedWeek(weeks.GetWeekByWeekIndex(next)));
  ChangeWeekByWeekIndex(next);
}

int CustomBattleWeekController::GetCurrentWeek() const {
  return LevelController::ins->weeks.GetWeekByWeekIndex(weekIndex);
}

void CustomBattleWeekController::RandomWeek() {
  ChangeWeek(Dice().Int(1, LevelController::ins->weeks.GetMaxWeekLocal()));
}

// ---- the difficulty ----

void DifficultyController::SetAllDifficulties(std::vector<Difficulty> list) {
  // An empty list changes nothing, as Step divides by the number of allowed difficulties.
  if (list.empty()) return;
  allowed = std::move(list);
  const bool hasNormal = std::ranges::find(allowed, Difficulty::normal) != allowed.end();
  SetDifficulty(hasNormal ? Difficulty::normal : allowed.front());
}

void DifficultyController::SetDifficulty(Difficulty to) {
  difficulty = to;
  ShowChoice(TranslatedName(difficulty));
}

// Goes round. One that is not allowed leads to the first or the last.
void DifficultyController::Step(int by) {
  const auto count = std::ssize(allowed);
  const auto at = std::ranges::find(allowed, difficulty) - allowed.begin();
  // A difficulty that is not in the list is found at count. With 3 allowed, a step on would give
  // (3 + 1 + 3) % 3 = 1, the second one, hence the case for 0; a step back gives 2, the last, by
  // itself.
  const auto next = at == count && by > 0 ? 0 : (at + by + count) % count;
  SetDifficulty(allowed[std::size_t(next)]);
}

}  // namespace quorvel
