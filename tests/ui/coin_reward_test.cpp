// What a result pays, and how an ad multiplies it.
#include "ads_by_hand.h"
#include "core/player_data.h"
#include "engine/objects/scene.h"
#include "engine/objects/template.h"
#include "ui/coin_reward_info.h"
#include "ui/currency_animation_controller.h"
#include "ui/purse.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

class CoinReward : public ScreenTest {
 protected:
  CoinReward() {
    Object& canvas = Templates::Instantiate("ui/screen");
    reward = Templates::Instantiate("hud/coin-reward", &canvas).Get<CoinRewardInfo>();
  }

  AdsByHand ads;
  Ref<CoinRewardInfo> reward;
};

}  // namespace

TEST_F(CoinReward, AnAdMultipliesCoinsByTheFactorAtTheNeedleOnce) {
  PlayerData::SetCoin(40);
  reward->SetInfo(40);
  Play(0.75f);  // half of the way, where five stands
  Tap("Watch");
  Tap("Watch");
  ads.Close();
  EXPECT_EQ(PlayerData::GetCoin(), 40);

  Play(0.75f);  // it begins again
  Tap("Watch");
  ads.Watch();
  Frame();
  EXPECT_EQ(PlayerData::GetCoin(), 200);
  Frame();
  EXPECT_TRUE(IsTextShown("+200"));
  EXPECT_FALSE(FindShown("Watch"));
  reward->SetInfo(40);  // its screen came back
  EXPECT_TRUE(IsTextShown("+200"));
}

TEST_F(CoinReward, AWatchedAdIsPaidThoughThePlayerHasLeft) {
  PlayerData::SetCoin(0);
  reward->SetInfo(10);
  Frame();
  Tap("Watch");
  reward->Owner().DestroyNow();
  ads.Watch();
  Frame();
  EXPECT_EQ(PlayerData::GetCoin(), 10);
}

TEST_F(CoinReward, ThePurseFillsWhenTheCoinsHaveFlownThere) {
  WriteFile(home / "scenes/Coins.json", R"({"children": [{"extends": "ui/screen", "name": "S", "children": [
    {"extends": "ui/header", "name": "Header"},
    {"name": "Fly", "components": [{"type": "RectTransform"}, {"type": "CurrencyAnimationController",
      "coinPrefab": "/S/Fly/Coin", "toPosition": "/S/Header/Coins/Icon"}],
     "children": [{"name": "Coin", "active": false, "components": [{"type": "RectTransform"}, {"type": "Image"}]}]}]}]})");
  Assets::AddRoot(home);
  Scenes::Load("Coins");
  Frame();
  PlayerData::SetCoin(100);  // 30 of them have just been earned
  auto fly = world.ActiveScene().InChildren<CurrencyAnimationController>();
  fly->HoldBack(30);
  fly->PlayCoinAnimation(30, fly->Owner());
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("70"));
  Play(2);
  EXPECT_TRUE(IsTextShown("100"));

  PlayerData::SpendCoin(60);
  fly->SpendCoinAnimation(60);
  Frame();
  EXPECT_FALSE(IsTextShown("40"));
  Play(0.6f);
  EXPECT_TRUE(IsTextShown("40"));

  fly->HoldBack(30);
  Scenes::Load("Coins");  // whoever leaves has them
  Play(0.1f);
  EXPECT_EQ(Purse::coinsToCome, 0);
}
