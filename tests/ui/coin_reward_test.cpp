// What a result pays, and how an ad multiplies it.
#include "ads_by_hand.h"
#include "core/values/player_data.h"
#include "engine/draw/camera.h"
#include "engine/driver/console.h"
#include "engine/objects/template.h"
#include "ui/money/coin_reward_info.h"
#include "ui/money/currency_animation_controller.h"
#include "ui/screen_test.h"
#include "ui/ui_commands.h"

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

TEST_F(CoinReward, ThePurseFollowsTheWalletAsSoonAsTheCoinsHaveFlownThere) {
  Templates::Instantiate("ui/header", reward->Owner().Parent());
  PlayerData::SetCoin(70);
  Play(1);
  EXPECT_TRUE(IsTextShown("70"));
  Wallet::Earn({Currency::coin, 30}, "song");
  reward->HoldBack(30);
  Play(1);
  reward->SetInfo(30);
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("70"));
  Play(2);
  EXPECT_TRUE(IsTextShown("100"));

  Wallet::Earn({Currency::coin, -60}, "song");
  Play(0.2f);
  EXPECT_FALSE(IsTextShown("40")) << "it runs";
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("40"));

  Wallet::Earn({Currency::coin, 5}, "song");
  reward->HoldBack(5);
  reward->Owner().DestroyNow();  // whoever leaves has them
  Play(1);
  EXPECT_TRUE(IsTextShown("45"));
}

TEST_F(CoinReward, ThePurseWritesNumbersAsEachLanguageDoes) {
  Templates::Instantiate("ui/header", reward->Owner().Parent());
  PlayerData::SetCoin(2861);
  Play(1);
  EXPECT_TRUE(IsTextShown("2,861"));
  AddUiCommands();
  EXPECT_TRUE(Console::Run("language de"));
  EXPECT_TRUE(IsTextShown("2.861"));
}

TEST_F(CoinReward, MayComeFromAnyPlaceThatTheWorldShows) {
  auto& coins = CurrencyAnimationController::Instance();
  EXPECT_EQ(coins.GetRandomWorldPosition(), Vec3()) << "there is no world";
  Camera& camera = Object::Make("camera").Add<Camera>();
  const Vec3 low = camera.ScreenToWorld({}), high = camera.ScreenToWorld(Screen::The().Size());
  Vec3 last;
  for (int i = 0; i < 20; ++i) {
    const Vec3 place = coins.GetRandomWorldPosition();
    EXPECT_TRUE(low.x <= place.x && place.x < high.x && low.y <= place.y && place.y < high.y);
    EXPECT_EQ(place.z, 10);
    EXPECT_NE(place, std::exchange(last, place));
  }
}
