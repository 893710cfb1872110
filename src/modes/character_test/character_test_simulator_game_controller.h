// "Voice piano": a singer of the player's choice sings a tune note by note, each in the moment in which it is
// touched, and as fast or slowly as the player likes. There is no other music.
#pragma once
#include "lanes/lane_game_controller.h"
#include "modes/character_test/next_note.h"

namespace quorvel {

class PianoSoundController;

class CharacterTestSimulatorGameController : public LaneGameController {
 public:
  void Created() override;
  void FitCameraToScreen() override;
  void StartIntro() override;
  void Destroyed() override;
  void OnMapLoaded(MapData& map) override;
  Routine LoadMyPlayer(Ref<MapData> others) override;
  void AddTick(MapData& map) override;
  void FocusCharacter(Ref<Character>) override {}

  float GetNoteTimeOffset() const override { return 0; }  // nothing is late
  bool IsPressLine(const Press&) const override { return true; }
  void HandleTouch() override;
  void HandleTouchOnNote(BoxBase& note, const Press& press) override;
  void PlayBoxTouchedEffectText(const Hit& hit) override;
  Ref<Object> GetTextScoreBonusEffect(const Hit& hit) override;
  void HandleTouchSuccessNote(const Hit&) override {}
  void SingNote(const Hit& hit) override;
  void MissNote(const Hit& hit) override;
  void PauseGame() override;

  int CalculateCoinBonus(GameResultType outcome) override;
  void PushFinishedGameActivity() override {}  // nobody can miss here, so it is no feat

 private:
  void PrepareVoice();
  void ReadTune();

  float pauseLineOffset = -0.2f;  // beyond the line: there a note waits
  Ref<Object> defaultMapObject;   // the stage of all tests

  NextNote next_{*this};
  int lanesAside_ = 0;  // of the note that is pressed now
  Ref<Character> character_;
  Ref<PianoSoundController> piano_;
  std::map<int, float> sungLengths_;  // by thousandths of a second at which they begin

  FIELDS(CharacterTestSimulatorGameController, LaneGameController, pauseLineOffset, defaultMapObject)
};

}  // namespace quorvel
