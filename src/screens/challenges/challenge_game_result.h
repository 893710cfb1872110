// How a song went that was sung for the road of challenges: what was asked, what was reached, and the ways
// on.
#pragma once
#include "achievements/challenge.h"
#include "hud/game_result_scene_controller.h"

namespace engine {
class Figure;
class Label;
}  // namespace engine

namespace quorvel {

class CoinRewardInfo;

class ChallengeGameResult : public Component {
 public:
  void Show(const PlayOutcomePtr& outcome);

  void OnClickBtnHome() { GameResultSceneController::ins->OnBtnHomeClick(); }
  void OnClickBtnNext();  // to the road, on which a lantern goes on
  void OnClickBtnReplay() { GameResultSceneController::ins->ReplayLevel(); }
  void OnClickBtnUnlockAndNext();  // past this one, for an ad

 private:
  Ref<Label> txtGameResult, txtResult, txtTitle;
  Ref<Object> btnNext, btnReplay, btnUnlockAndNext;
  Ref<CoinRewardInfo> coinRewardInfo;
  Ref<Object> groupWin, groupLose;
  Ref<Figure> singer, companion;
  std::shared_ptr<ChallengeErrand> errand_;

  FIELDS(ChallengeGameResult, Component, txtGameResult, txtResult, txtTitle, btnNext, btnReplay,
         btnUnlockAndNext, coinRewardInfo, groupWin, groupLose, singer, companion)
};

class ChallengeGameResultController : public GameResultSceneController {
  void OnResultSceneStarted() override;

  Ref<ChallengeGameResult> challengeGameResult;

  FIELDS(ChallengeGameResultController, GameResultSceneController, challengeGameResult)
};

}  // namespace quorvel
