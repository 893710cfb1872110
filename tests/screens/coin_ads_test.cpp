/*
 * Watches the free coins screen pay for ads, with a mock server that allows two of them and a
 * purse of five coins. The fixture sets up both before it opens the screen, and AdsByHand lets a
 * test choose when an ad ends and whether it was seen through.
 */
#include "ads_by_hand.h"
#include "online/client/application_server.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

struct CoinReward : ScreenTest {
  CoinReward() {
    GameConfig.IS_ENABLE_ONLINE_MODE = 1;
    ApplicationServerHost::server = std::make_unique<MockApplicationServer>();
    BattleGameConfiguration::Instance().Player->availableCoinAds = 2;
    PlayerData::SetCoin(5);
    Screens::Open("coin-ads");
    Play(0.5f);
  }
  // The server is held outside the fixture, so it is removed for the tests that follow.
  ~CoinReward() override { ApplicationServerHost::server.reset(); }

  AdsByHand ads;
};

}  // namespace

TEST_F(CoinReward, PaysForEachAdThatIsLeft) {
  EXPECT_TRUE(IsTextShown("Ads left: 2"));
  Tap("Watch an ad");
  ads.Close();
  EXPECT_EQ(PlayerData::GetCoin(), 5) << "for an ad that was closed early";
  for (int ad = 0; ad < 2; ++ad) {
    Play(0.5f);
    Tap("Watch an ad");
    ads.Watch();
  }
  Play(0.5f);
  // The closed ad used up nothing, so both are still paid: 5 + 10 + 10 = 25.
  EXPECT_EQ(PlayerData::GetCoin(), 25);
  EXPECT_FALSE(IsTextShown("Watch an ad"));
  EXPECT_TRUE(IsTextShown("No more free coins for now. Check back later!"));
}

TEST_F(CoinReward, PaysWhoeverIsElsewhereWhenTheAdEnds) {
  Tap("Watch an ad");
  Screens::Close();
  Play(0.5f);
  ads.Watch();
  Play(0.5f);
  EXPECT_EQ(PlayerData::GetCoin(), 15);
}

TEST_F(CoinReward, LosesNoAdThatTheServerDidNotHearOf) {
  auto& asked = ApplicationServerHost::server->OnWatchedCoinAds;
  const auto usual = asked.answer;
  // The report fails at once, while the usual answer is kept for the second try.
  asked.answer = [](auto&, auto, auto onFailed) { onFailed(); };
  Tap("Watch an ad");
  ads.Watch();
  Play(0.5f);
  EXPECT_EQ(PlayerData::GetCoin(), 5);

  asked.answer = usual;
  // No second ad is watched here: the retry reports the one already seen, which pays its ten coins
  // and leaves one ad.
  Tap("Try again");
  Play(0.5f);
  EXPECT_EQ(PlayerData::GetCoin(), 15);
  EXPECT_TRUE(IsTextShown("Ads left: 1"));
}
