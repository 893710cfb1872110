// Ads that players ask for, and what they pay with gems instead.
#include "ads/ads_manager.h"
#include "core/sounds/audio_manager2.h"
#include "engine/widgets/back_key.h"
#include "screen_test.h"
#include "ui/money/gem_button_ui.h"
#include "ui/popups/ad_card.h"
#include "ui/popups/alpha_loading.h"

using namespace quorvel;

namespace {

class Ads : public ScreenTest {
 protected:
  Ads() { AdCard::Offer(); }
  ~Ads() override {
    AdCard::supply = AdSupply::plenty;
    AdsManager::service = nullptr;
  }

  void Ask(const std::string& name = "", bool isHideLoading = true) {
    auto tell = [this, name](const char* outcome) { return [=, this] { told += name + outcome; }; };
    AdsManager::Instance().ShowRewardedAd(tell("watched "), tell("none "), tell("skipped "), isHideLoading);
  }
  std::string told;
};

}  // namespace

TEST_F(Ads, WhoStaysToTheEndIsRewardedWhateverTheGamesTimeDoes) {
  for (float scale : {0.f, 0.5f, 1.f}) {
    told.clear();
    world.clock.scale = scale;
    Ask();
    Play(4.8f);
    EXPECT_EQ(told, "") << scale;
    Play(0.5f);
    EXPECT_EQ(told, "watched ") << scale;
    Play(1);
    EXPECT_FALSE(AdCard::Exists()) << scale;
    EXPECT_FALSE(AlphaLoading::Exists()) << scale;
  }
}

TEST_F(Ads, WhoClosesItEarlyGetsNothingAndIsToldOnce) {
  for (bool byKey : {false, true}) {
    told.clear();
    Ask();
    Play(1);
    byKey ? BackKey::Press() : Tap("Close");
    if (AdCard::Exists()) AdCard::Instance().Skip();
    Play(6);
    EXPECT_EQ(told, "skipped ");
  }
}

TEST_F(Ads, ThereIsOneAtATimeAndTheNextMayFollowAtOnce) {
  Ask("first ");
  Play(1);
  Ask("second ");
  EXPECT_EQ(told, "second none ");
  Play(4.5f);
  EXPECT_EQ(told, "second none first watched ");
  Ask("third ");  // while the curtain still goes up
  Play(5.3f);
  EXPECT_EQ(told, "second none first watched third watched ");
}

TEST_F(Ads, AfterTheRewardWhoeverAskedMayKeepTheScreenCovered) {
  Ask("", false);
  Play(6.5f);
  EXPECT_TRUE(AlphaLoading::Exists());
  AlphaLoading::Instance().EndLoading(0.5f);
  Play(1);
  EXPECT_FALSE(AlphaLoading::Exists());
}

TEST_F(Ads, WithoutAnyTheAnswerComesAtOnceAndTheScreenStaysFree) {
  AdCard::supply = AdSupply::none;
  Ask();
  EXPECT_EQ(told, "none ");
  EXPECT_FALSE(AlphaLoading::Exists());
  AdCard::supply = AdSupply::plenty;  // as soon as there are some again
  Ask();
  EXPECT_TRUE(AdCard::Exists());
}

TEST_F(Ads, OneThatBreaksOffLeavesTheScreenFree) {
  AdCard::supply = AdSupply::torn;
  Ask("", false);
  Play(2.5f);
  EXPECT_EQ(told, "skipped ");
  EXPECT_FALSE(AdCard::Exists());
  EXPECT_FALSE(AlphaLoading::Exists());
}

TEST_F(Ads, TheMusicWaitsUntilTheyAreOver) {
  auto clip = std::make_shared<Clip>(std::vector<std::int16_t>(48'000 * 30));
  AudioManager2::Instance().PlayBGMusic(clip, false);
  Ask();
  EXPECT_FALSE(AudioManager2::Instance().IsPlayingBGM());
  Play(5.5f);
  EXPECT_TRUE(AudioManager2::Instance().IsPlayingBGM());
}

TEST_F(Ads, GemsArePaidOnlyByWhoHasThem) {
  auto& button = Object::Make("button").Add<GemButtonUI>();
  int bought = 0;
  button.SetInfo("Revive", 2, "revival", [&] { return ++bought; });
  PlayerData::SetGem(3);
  button.OnClick();
  button.OnClick();
  Frame();
  EXPECT_EQ(bought, 1);
  EXPECT_EQ(PlayerData::GetGem(), 1);
  EXPECT_TRUE(IsTextShown("Not enough gems!"));
}
