// "Solo": the opponent of a song alone in the light. Nothing but the recorded voice is heard, and only for as
// long as the player hits its notes.
#pragma once
#include "lanes/lane_game_controller.h"
#include "modes/character_test/next_note.h"
#include "stage/music_controller.h"

namespace quorvel {

// It plays one piece of the song, which begins with the singer.
class CharacterTestSimulatorMusicControllerV2 : public MusicController {
  void OnMusicLoaded() override;

  FIELDS(CharacterTestSimulatorMusicControllerV2, MusicController)
};

class CharacterTestSimulatorGameControllerV2 : public LaneGameController {
 public:
  void Created() override;
  void OnMapLoaded(MapData& map) override;
  void FitCameraToScreen() override;
  void StartIntro() override;
  void SwapCharactersForSong(SongPtr song) override;
  void FocusCharacter(Ref<Character>) override {}
  void ChangeTapArea(Object&) override {}
  void BeginPlay() override;

  void HandleTouch() override;
  void HandleTouchOnNote(BoxBase& note, const Press& press) override;
  void TruePressButton(bool isOpponent) override;
  Ref<Object> GetTextScoreBonusEffect(const Hit& hit) override;
  void HandleTouchSuccessNote(const Hit& hit) override;
  void MissNote(const Hit&) override {}

  int CalculateCoinBonus(GameResultType outcome) override;
  void PushFinishedGameActivity() override {}  // nobody can miss here, so it is no feat

 private:
  Ref<Object> defaultMapObject;  // the stage of all tests

  NextNote next_{*this};
  float voiceUntil_ = 0;  // in the song: then the last note that was hit is over

  FIELDS(CharacterTestSimulatorGameControllerV2, LaneGameController, defaultMapObject)
};

}  // namespace quorvel
