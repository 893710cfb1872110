// The screen "coin-ads": coins for ads, as often as the application server allows.
#pragma once
#include "online/client/online_player.h"
#include "ui/popups/network_error_controller.h"
#include "ui/scenes/screens.h"

namespace engine {
class Label;
}

namespace quorvel {

class CoinRewardController : public Page {
 public:
  void Show(const std::string& about) override;
  void OnWatchCoinAdsButtonClicked();

 private:
  void UpdateRemaining(int ads);
  static void Collect(Ref<CoinRewardController> self, Jov::Online::PlayerPtr player);
  void Wait(bool on);

  Ref<Object> gGetCoinAdsButton, gEmptyAvailableCoinAds;  // one of them shows
  Ref<Object> circleLoading;                              // while the server answers
  Ref<Label> txtCoinBonus, txtAvailableCoinAds;
  Ref<NetworkErrorController> networkErrorController;

  Jov::Online::PlayerPtr player;

  FIELDS(CoinRewardController, Page, gGetCoinAdsButton, gEmptyAvailableCoinAds, circleLoading, txtCoinBonus,
         txtAvailableCoinAds, networkErrorController)
};

}  // namespace quorvel
