// Whatever an advertising service does, whoever has asked for an ad hears one answer.
#include "ads/analytics.h"
#include "ads_by_hand.h"
#include "core/new_player.h"
#include "core/values/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/objects/world.h"

using namespace quorvel;

namespace {

class AskedAds : public NewPlayer {
 protected:
  AskedAds() { Analytics::Forget(); }
  ~AskedAds() override { Assets::Reset(); }

  void Ask(bool isHideLoading = true) {
    AdsManager::Instance().ShowRewardedAd(Tell("watched "), Tell("none "), Tell("skipped "), isHideLoading);
  }
  void AskForWholeScreen() {
    AdsManager::Instance().ShowRewardedInterstitialAd(Tell("watched "), Tell("none "), Tell("skipped "));
  }
  std::function<void()> Tell(const char* outcome) {
    return [=, this] { told += outcome; };
  }
  std::string Told() {
    for (int frame = 0; frame < 3; ++frame) world.Frame(0.02f);
    return std::exchange(told, "");
  }

  World world;
  const bool hasAssets = (Assets::AddRoot("assets"), true);
  std::shared_ptr<const void> cover = AdsManager::CoverScreen.Answer([this](bool on) { isCovered = on; });
  bool isCovered = false;
  std::string told;
  AdsByHand ads;
};

}  // namespace

TEST_F(AskedAds, HaveOneAnswerInWhateverOrderTheServiceSpeaks) {
  struct {
    std::function<void()> end;
    const char *video, *wholeScreen;
  } cases[] = {
      {[&] { ads.Watch(); }, "watched ", "watched "},
      {[&] {
         ads.Reward();
         world.Frame(0.02f);  // the player looks at its last picture for a while
         ads.Reward();
         ads.Close();
       },
       "watched ", "watched "},
      {[&] { ads.Close(); }, "skipped ", "skipped "},
      {[&] { ads.Break(); }, "skipped ", "none "},
      {[&] {
         ads.Reward();
         ads.Break();
       },
       "watched ", "watched "},
  };
  for (auto& [end, video, wholeScreen] : cases) {
    Ask();
    EXPECT_TRUE(isCovered);
    end();
    EXPECT_EQ(Told(), video);
    EXPECT_FALSE(isCovered);
    AskForWholeScreen();
    end();
    EXPECT_EQ(Told(), wholeScreen);
    EXPECT_EQ(isCovered, wholeScreen == std::string("watched ")) << "whoever asked uncovers it";
  }
  EXPECT_TRUE(Analytics::HasSent("Ads:OnAdFailedToShow:rewardBasedVideo"));
}

TEST_F(AskedAds, AreNotShownAboveEachOther) {
  Ask();
  EXPECT_FALSE(AdsManager::Instance().IsRewardedInterstitialAdReady());
  Ask();
  AskForWholeScreen();
  EXPECT_EQ(Told(), "none none ");
  EXPECT_TRUE(isCovered);
  ads.Watch();
  EXPECT_TRUE(AdsManager::Instance().IsRewardedInterstitialAdReady());
  EXPECT_EQ(Told(), "watched ");
}

TEST_F(AskedAds, AreLoadedAnewWhenTheyAreMissingOrTooOld) {
  ads.isEmpty = true;
  Ask();
  EXPECT_EQ(told, "none ") << "at once";
  EXPECT_FALSE(isCovered);
  EXPECT_TRUE(Analytics::HasSent("Ads:OnAdFailedToLoad:rewardBasedVideo"));
  EXPECT_TRUE(Analytics::HasSent("Ads:FailedShow:RewardedVideo"));

  ads.isEmpty = false;
  ads.isSlow = true;
  told.clear(), ads.loaded.clear();
  Ask();
  Ask();  // the first question is still on its way
  EXPECT_EQ(ads.loaded, "rewardedVideo:rewarded-video rewardedInterstitial:rewarded-interstitial ");
  for (auto& answer : ads.answers) answer();
  Ask();
  EXPECT_EQ(told, "none none ");
  ads.Watch();
  EXPECT_EQ(Told(), "none none watched ");

  for (auto& answer : std::exchange(ads.answers, {})) answer();
  GameConfig.ADMOB_ADS_EXPIRED_MINUTES = 0;
  Ask();
  EXPECT_EQ(Told(), "none ");
}

TEST_F(AskedAds, FollowTheVolumeAndOurIds) {
  SettingController::CurrentVolume = 0.5f;
  SettingController::ApplyVolume();
  EXPECT_EQ(ads.volume, 0.25f);
  SettingController::CurrentVolume = 1;
  GameConfig.ADMOB_REWARD_ID = "7";
  ads.loaded.clear();
  Ask();
  ads.Watch();
  EXPECT_EQ(ads.loaded, "rewardedVideo:7 ");
  EXPECT_TRUE(Analytics::HasSent("Show:RewardedVideo:nivra:7"));
}

TEST_F(AskedAds, NeverComeUnasked) {
  AdsManager::Instance().ShowAdsAndLoading(
      true, [this](bool isShown) { told += isShown ? "shown " : "not shown "; }, Tell("closed "));
  EXPECT_EQ(told, "not shown ") << "at once";
}

TEST_F(AskedAds, OfAChoosingServiceHaveOneKindWhichPaysForWholeScreensAtOnce) {
  ads.Restart();
  GameConfig.IS_FORCE_SHOW_MEDIATION_ADS = 1;
  GameConfig.MEDIATION_ADS_APP_ID = "our-key";
  GameConfig.ADMOB_ADS_EXPIRED_MINUTES = 0;  // it knows best
  AdsManager::Instance().Init();
  world.Frame(0.02f);
  world.AppPaused(true);
  world.AppPaused(false);
  EXPECT_EQ(ads.started, "our-key away back ");
  AskForWholeScreen();
  EXPECT_EQ(Told(), "watched ");
  ads.Close();
  EXPECT_EQ(Told(), "");
  Ask();
  ads.Close();
  EXPECT_EQ(Told(), "skipped ");
  EXPECT_EQ(ads.loaded.find("Interstitial"), ads.loaded.npos);
}
