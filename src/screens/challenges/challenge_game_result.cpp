/*
 * Shows how a challenge song ended and leads on from there. When the result scene starts, the
 * controller takes the outcome from DataTransaction and passes it to ChallengeGameResult::Show if
 * the play carries a ChallengeErrand. Show keeps that errand, because the button that skips the
 * challenge for an ad needs it later. Both that button and the next button lead to the road of
 * challenges.
 */
#include "screens/challenges/challenge_game_result.h"

#include "ads/analytics_hub.h"
#include "core/format.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/motion/figure.h"
#include "play/data_transaction.h"
#include "ui/money/coin_reward_info.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(ChallengeGameResult, OnClickBtnHome, OnClickBtnNext, OnClickBtnReplay, OnClickBtnUnlockAndNext)
REGISTER(ChallengeGameResultController)

void ChallengeGameResultController::OnResultSceneStarted() {
  const PlayOutcomePtr& outcome = DataTransaction::Instance().outcome;
  if (!ChallengeErrand::Of(outcome->play)) return OnBtnHomeClick();  // there is nothing to tell
  challengeGameResult->Show(outcome);
}

// A song may be won and the challenge lost all the same.
void ChallengeGameResult::Show(const PlayOutcomePtr& outcome) {
  errand_ = ChallengeErrand::Of(outcome->play);
  ChallengeAchievement& achievement = *errand_->PlayingChallengeAchievement;
  const BaseChallenge& challenge = *errand_->PlayingChallenge;
  // The achievement's own check is asked only for a song that was won; texts, buttons and figures
  // below follow this one answer.
  const bool isPassed = outcome->IsWin() && achievement.check(FinishedSongActivity(outcome));

  Owner().SetActive(true);
  txtTitle->SetText(achievement.Title());
  txtGameResult->SetText(isPassed ? Format("<color=#FBEF73>{0}</color>", Translated("VICTORY"))
                                  : Format("<color=#FF7C8C>{0}</color>", Translated("LOSE")));
  txtResult->SetText(achievement.GetConditionText(*outcome));
  btnNext->SetActive(isPassed);
  btnReplay->SetActive(!isPassed);
  // Skipping is offered only while nothing in the challenge is passed and another one follows it.
  btnUnlockAndNext->SetActive(!challenge.IsAnyPassed() && challenge.HasNextChallenge());
  (isPassed ? groupWin : groupLose)->SetActive(true);
  singer->Play(isPassed ? "Yay" : "Ehh");  // and goes on with "win" or "sad"
  companion->Play(isPassed ? "Yay" : "comfort");
  // The rest is about the reward panel alone; what must happen without coins as well belongs above
  // this line.
  if (outcome->coinBonus < 1) return;
  coinRewardInfo->HoldBack(outcome->coinBonus);
  coinRewardInfo->Owner().SetActive(true);
  coinRewardInfo->SetItemRewardInfo(outcome->listGachaItemRewards);
  coinRewardInfo->SetInfo(outcome->coinBonus);
}

void ChallengeGameResult::OnClickBtnNext() { Screens::Open("challenges"); }

void ChallengeGameResult::OnClickBtnUnlockAndNext() {
  // The errand is captured on its own, so the pass is marked and counted even if this result is
  // gone when the ad ends. Only the steps after the check touch the screen.
  ShowRewardedAd([errand = errand_, self = Ref<ChallengeGameResult>(this)] {
    const std::string& challenge = errand->PlayingChallenge->id;
    errand->PlayingChallengeAchievement->MarkPassedByAd(challenge);
    AnalyticsHub::ChallengeEvents.OnWatchAdsToGetOver(challenge, errand->PlayingChallengeAchievement->id);
    if (!self) return;
    self->btnUnlockAndNext->SetActive(false);
    Screens::Open("challenges");
  });
}

}  // namespace quorvel
