// What follows when health has run out: the scene of the last mistake, the panel of a lost song, and the
// offers to go on.
#include "ads/ads_manager.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "hud/game_over_controller.h"
#include "hud/game_ui.h"
#include "hud/pre_game_over_controller.h"
#include "hud/replay_game.h"
#include "play/game_controller.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/rewarded_ad.h"

namespace quorvel {

bool GameUI::PreGameOver(std::function<void()> onFinish) {
  if (!PreGameOverController::ins) return false;
  PreGameOverController::ins->PreGameOver(std::move(onFinish));
  return true;
}

// ==== the panel of a lost song ====

bool GameUI::ShowGameOverScreen(Ref<Animator> custom) {
  if (!gGameOver) return false;
  gGameOver->animator = custom;
  if (custom) custom->Owner().SetActive(true);
  HideReplayScreens();
  gGameOver->Owner().SetActive(true);
  ShowHud(false);
  return true;
}

void GameUI::OnBtnReplayClick() {
  GameController::THIS->StartLoadNextLevel();
  LeaveGameOver(&GameController::ReplayLevel);
}

void GameUI::OnBtnHomeClick() { LeaveGameOver(&GameController::GoToHome); }

void GameUI::LeaveGameOver(void (GameController::*where)()) {
  AudioManager2::Instance().StopBGM();
  AudioManager2::Instance().PlaySFX("gameOverEnd");
  gGameOver->Confirm();
  After(GameConfig.ANIM_TIME, [where] { ((*GameController::THIS).*where)(); });
}

// ==== the offers to go on ====

bool GameUI::ShowReplayScreen() {
  const bool isGift = ReplayGame::IsGift();
  const bool answersItself =
      !isGift && GameConfig.REPLAY_DIALOG_TYPE == 0 && AdsManager::Instance().IsRewardedInterstitialAdReady();
  auto& screen = answersItself ? gReplayAutoScreen : gReplayScreen;
  if (!screen) return false;
  screen->Owner().SetActive(true);
  if (isGift) PlayerData::FreeReviveOfferShown = true;
  return true;
}

void GameUI::HideReplayScreens() {
  for (auto& screen : {gReplayScreen, gReplayAutoScreen})
    if (screen) screen->Hide();
}

// Without ads the offer stays open: there are other ways to accept it.
void GameUI::ShowAdsRewardToRevival() {
  Ref<GameUI> self = this;
  auto watched = [self] {
    if (!self) return;
    self->HideReplayScreens();
    GameController::THIS->Revival(false);
    AudioManager2::Instance().StopBGM();
  };
  auto skipped = [self] {
    TellOfSkippedAd();
    if (!self) return;
    self->HideReplayScreens();
    GameController::THIS->gameOver();
  };
  auto none = [] {
    CommonPopup::ins().Show(Translated("Error"),
                            Translated("No ads or network is not available, please try again later"),
                            {{Translated("OK"), {}}}, true);
  };
  AdsManager::Instance().ShowRewardedAd(watched, none, skipped, true);
}

}  // namespace quorvel
