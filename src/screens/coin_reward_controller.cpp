/*
 * Pays coins for a watched ad and settles it with the application server. A tap gives the ad a
 * callback into Collect, which sends the player's id; the answer fills the wallet and brings the
 * new count of ads, while a failure offers the same call again. The page may be gone by then, so
 * Collect is static and tests its Ref to the page before using it.
 */
#include "screens/coin_reward_controller.h"

#include "core/texts/text_translator.h"
#include "economy/wallet.h"
#include "engine/draw/label.h"
#include "online/client/application_server.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(CoinRewardController, OnWatchCoinAdsButtonClicked)

void CoinRewardController::Show(const std::string&) {
  player = BattleGameConfiguration::Instance().Player;
  txtCoinBonus->SetText("+" + std::to_string(GameConfig.Online.COIN_ADS_BONUS));
  circleLoading->SetActive(false);
  UpdateRemaining(player->availableCoinAds);
}

void CoinRewardController::UpdateRemaining(int ads) {
  gGetCoinAdsButton->SetActive(ads > 0);
  gEmptyAvailableCoinAds->SetActive(ads < 1);
  txtAvailableCoinAds->SetText(ads < 1 ? "" : Translated("Remain ads: {0}", ads));
}

void CoinRewardController::Wait(bool on) {
  gGetCoinAdsButton->SetActive(!on);
  circleLoading->SetActive(on);
}

void CoinRewardController::OnWatchCoinAdsButtonClicked() {
  ShowRewardedAd([self = Ref<CoinRewardController>(*this), player = player] { Collect(self, player); });
}

// An ad that was watched is paid, wherever the player is by then.
void CoinRewardController::Collect(Ref<CoinRewardController> self, Jov::Online::PlayerPtr player) {
  auto fail = [self, player] {
    if (!self) return;
    self->Wait(false);
    self->networkErrorController->Show([self, player] { Collect(self, player); });
  };
  auto pay = [self, player](const OnWatchedCoinAdsResponse& answer) {
    const int bonus = GameConfig.Online.COIN_ADS_BONUS;
    // Wallet and count come before the test of self, so they change even when no page is left to
    // show it.
    Wallet::Earn({Currency::coin, bonus}, "coin-ads");
    player->availableCoinAds = answer.availableCoinAds;
    ToastTranslated("You got {0} coins!", bonus);
    if (!self) return;
    self->Wait(false);
    // Has to follow Wait(false), which turns the button on whatever the count: with 0 ads left
    // this hides it again.
    self->UpdateRemaining(answer.availableCoinAds);
  };
  if (self) self->Wait(true);
  OnWatchedCoinAdsRequest request;
  request.playerId = player->playerId;
  ApplicationServerHost::Server().OnWatchedCoinAds(request, pay, fail);
}

}  // namespace quorvel
