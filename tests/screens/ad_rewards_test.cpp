// What players see of the ads that add up to a reward.
#include "core/values/player_data.h"
#include "engine/objects/template.h"
#include "screens/shop/ad_accumulate_reward_popup.h"
#include "ui/screen_test.h"

using namespace quorvel;

class AdRewards : public ScreenTest {};

TEST_F(AdRewards, TheNextAdWaitsUntilTheyHaveBeenSeen) {
  auto& service = AdAccumulateRewardController::Instance();
  std::string shown;
  // Both calls come before a frame has passed, so one popup serves the two, and their callbacks
  // wait until it is closed. They then run in the order in which they were given.
  service.OnWatchAd([&] { shown += "first "; });
  service.OnWatchAd([&] { shown += "second "; });
  Frame();
  EXPECT_TRUE(service.IsShowing());
  EXPECT_EQ(shown, "");
  service.Hide();
  Play(0.5f);
  EXPECT_FALSE(service.IsShowing());
  EXPECT_EQ(shown, "first second ");

  GameConfig.NUM_REWARD_OF_AD_ACCUMULATE_PER_DAY = 0;
  // No frame passes before the checks, so the callback has to run within the call itself.
  service.OnWatchAd([&] { shown += "third"; });
  EXPECT_FALSE(service.IsShowing()) << "there is nothing more to earn today";
  EXPECT_EQ(shown, "first second third");
}

TEST_F(AdRewards, APurseCountsTheRewardWhenItIsTold) {
  Templates::Instantiate("ui/header", &Templates::Instantiate("ui/screen"));
  PlayerData::SetCoin(7);
  auto& service = AdAccumulateRewardController::Instance();
  // This counts just as many ads as one reward takes, before the popup is asked for.
  for (int ad = 0; ad < AdAccumulateReward::PerReward(); ++ad) service.CountNumberTimeWatchAd();
  service.OnWatchAd({});
  Play(1.2f);
  // The coins are stored at once, while the header still shows another number.
  EXPECT_GT(PlayerData::GetCoin(), 7);
  EXPECT_FALSE(IsTextShown(std::to_string(PlayerData::GetCoin()))) << "the box is just being ticked";
}
