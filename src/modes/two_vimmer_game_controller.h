// Two people at one device. Each has half of the screen and sings one of the two characters. Nobody dies; the
// higher score wins. With keys and pads they sit side by side, and so are their lanes. With a touch screen
// the device lies between them, and the upper half faces the other way.
#pragma once
#include "lanes/lane_game_controller.h"
#include "modes/two_vimmer_match.h"
#include "play/health_bar.h"

namespace quorvel {

// How much of all points each of the two has.
class TwoVimmerHealthBar : public HealthBar {
 public:
  void Seat(bool isPlayersFirst, bool areOpposite);  // each reads the own score
  void UpdateBar(const TwoVimmerMatch& match);

  // Nothing that hurts or heals counts here.
  void Decrease(float) override {}
  void Decrease(float, int) override {}
  void Increase(int) override {}
  void UpdateBar(bool = false) override {}

 private:
  Ref<Label> txtPlayerHealth, txtOpponentHealth;          // the two scores
  Ref<Label> txtPlayerScoreRatio, txtOpponentScoreRatio;  // what their hits count

  FIELDS(TwoVimmerHealthBar, HealthBar, txtPlayerHealth, txtOpponentHealth, txtPlayerScoreRatio,
         txtOpponentScoreRatio)
};

class TwoVimmerGameController : public LaneGameController {
 public:
  static inline TwoVimmerMatchPtr match;  // the latest, for the scene that follows

  void Created() override;
  Routine LoadMapData(SongPtr song) override;
  void OnGameReady() override;
  void FitCameraToScreen() override;
  float CalculateTapAreaPositionY(const Board& board) const override;
  void resetSpeed() override;

  void OnBoxTriggerPrefectLine(BoxBase& note) override;
  bool CanSlideBetweenLanes() const override { return false; }  // or a finger would sweep to victory
  void TruePressButton(bool isOpponent) override;
  Ref<Object> GetTextScoreBonusEffect(const Hit& hit) override;
  void HandleTouchSuccessNote(const Hit& hit) override;
  void MissPressButton(const Hit& hit) override;
  void ProcessMiss(const Hit& hit) override;

  Routine LoadHealthBarSkin(Ref<MapData>) override { co_return; }
  void ApplyCustomTimeBar() override {}

  void KeepWin() override {}  // it is nobody's song alone: neither coins nor grades
  void ShowWinResult() override;
  void GoToResultScreen(GameResultType outcome) override;

 private:
  void StartMatch();
  void ShowScores();
  void LookAtSingerOf(const BoxBase& note);

  std::vector<Ref<Board>>
      oppositeBoards;  // that take the places of the others for people who touch the screen
  bool areOpposite_ = false;
  bool focusOnOpponent_ = false;
  double lastFocusTime_ = 0;

  FIELDS(TwoVimmerGameController, LaneGameController, oppositeBoards)
};

}  // namespace quorvel
