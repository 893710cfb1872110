/*
 * Adds console commands that bring about rare moments of the shop at will: a chosen reward in the
 * carousel, or the state after a number of ads.
 */
#include "screens/shop/shop_commands.h"

#include <algorithm>
#include <stdexcept>

#include "engine/assets/assets.h"
#include "engine/driver/console.h"
#include "screens/shop/ad_accumulate_reward_popup.h"
#include "screens/shop/gacha_animation_popup.h"

namespace quorvel {

// "carousel sea-chest singer" loads "gacha/sea-chest" and looks for the reward with the id
// "singer". Nothing is paid and nothing left to chance; an unknown name throws before the screen
// opens.
static void ShowCarousel(const std::string& draw, const std::string& reward) {
  const auto master = Assets::Load<GachaMaster>("gacha/" + draw);
  if (!master) throw std::invalid_argument("there is no draw " + draw);
  const auto found =
      std::ranges::find(master->listRewards, reward, [](auto& entry) { return entry.reward.id; });
  if (found == master->listRewards.end()) throw std::invalid_argument("it has no reward " + reward);
  Screens::Open<GachaAnimationPopup>("gacha-carousel")->PlayGachaAnimation(*master, GachaDraw::Book(*found));
}

static void SitThroughAds(int ads) {
  auto& service = AdAccumulateRewardController::Instance();
  // Only the count goes up here, without showing ads. With 0 the loop is skipped and OnWatchAd
  // still runs.
  for (int i = 0; i < ads; ++i) service.CountNumberTimeWatchAd();
  service.OnWatchAd([] { Log("here comes the next ad"); });
}

void AddShopCommands() {
  Console::Add("full-ads", "So many full-screen ads have been shown, and one more follows: full-ads 4",
               SitThroughAds);
  Console::Add("carousel", "Draw one reward of the shop: carousel sea-chest singer", ShowCarousel);
}

}  // namespace quorvel
