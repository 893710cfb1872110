/*
 * Offers a lost player a revival for nothing, for gems or for an ad, and carries out the answer.
 * Where there is a countdown, it chooses the ad by itself unless a screen is open. Every answer
 * goes through Hide() first, which stops the countdown and tells whether the panel was still
 * shown; a late one therefore does nothing.
 */
#include "hud/replay_game.h"

#include "ads/ads_manager.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "play/game_controller.h"
#include "ui/popups/alpha_loading.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(ReplayGame, FreeRevival, ShowAdsRewardToRevival, Skip)

static bool HasHardlyBegun() {
  return GameController::THIS->GetCurrentTimePlay() <= float(GameConfig.TIME_PLAY_SONG_FREE_REVIVAL);
}

bool ReplayGame::IsGift() {
  const bool isNewcomer = PlayerData::GetNumberTimePlayGame() <= GameConfig.TIME_PLAY_GAME_FREE_REVIVAL;
  return (isNewcomer && !PlayerData::FreeReviveOfferShown) || HasHardlyBegun();
}

// ---- what it offers ----

void ReplayGame::Enabled() {
  constexpr int secondsToThink = 3;
  if (txtCountDown)
    txtCountDown->StartRun(secondsToThink, [this](bool) {
      if (!Screens::IsAnyOpen()) ShowAdsRewardToRevival();  // else the player is looking for gems
    });

  // Food mode and a panel without the free button give no gift, even where IsGift() would.
  const bool isFree = btnFreeRevival && GameController::THIS->play.mode != GameMode::Food && IsGift();
  if (btnFreeRevival) btnFreeRevival->SetActive(isFree);
  if (btnRevival) btnRevival->SetActive(!isFree);
  AskForGems(!isFree);
}

void ReplayGame::AskForGems(bool on) {
  if (!gemButtonUI) return;
  gemButtonUI->Owner().SetActive(on);
  const int price = GameConfig.NUM_GEM_REVIVAL;
  const char* title = "Spend {0} gems to revive";
  // Paying ends in FreeRevival() as well, whose false reports that the offer was already closed.
  gemButtonUI->SetInfo(Translated(title, price), price, "revival", [this] { return FreeRevival(); });
}

bool ReplayGame::Hide() {
  if (txtCountDown) txtCountDown->Stop();
  Reveal& panel = Owner().GetOrAdd<Reveal>();
  // Has to be read before the panel is hidden, or no answer would count.
  const bool wasShown = panel.IsShown();
  panel.Hide();
  return wasShown;
}

// ---- the answers; only the first one counts ----

bool ReplayGame::FreeRevival() {
  if (!Hide()) return false;
  // Gems lead here too, so this tells how far the song was and not whether the revival cost
  // anything.
  GameController::THIS->Revival(HasHardlyBegun());
  AudioManager2::Instance().StopBGM();
  return true;
}

void ReplayGame::ShowAdsRewardToRevival() {
  if (!Hide()) return;
  // The callbacks hold their own Ref and ask it again, as the game may be gone when the ad ends.
  // The loading cover is taken away even then.
  Ref<GameController> game = GameController::THIS;
  auto comeBack = [game] {
    if (game) game->Revival(false);
    if (AlphaLoading::Exists()) AlphaLoading::Instance().EndLoading(0.5f);
    AudioManager2::Instance().StopBGM();
  };
  auto giveUp = [game] {
    if (game) game->gameOver();
  };
  AdsManager::Instance().ShowRewardedInterstitialAd(comeBack, giveUp, giveUp);
}

void ReplayGame::Skip() {
  if (!Hide()) return;
  GameController::THIS->gameOver();
}

}  // namespace quorvel
