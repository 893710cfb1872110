#include "ads/ads_banner_storage.h"
#include "ads/cloud_ads_banner.h"
#include "core/new_player.h"
#include "core/values/application.h"

using namespace quorvel;
using testing::ElementsAre;
using testing::IsEmpty;

static RawCloudAdsBanner Banner(const char* id, const char* kind, const std::string& url = "") {
  RawCloudAdsBanner banner;
  banner.id = id;
  banner.adsId = kind;
  banner.url = url;
  return banner;
}

TEST_F(NewPlayer, SeesNewBannersFirst) {
  CloudAdsBannerCollection all;
  all.banners = {Banner("a", "home-banner"), Banner("x", "support"), Banner("b", "home-banner"),
                 Banner("old", "force-update")};  // of no game
  auto order = [&](const char* kind) {
    std::vector<std::string> ids;
    for (auto& banner : BannersOfKind(all, kind)) ids.push_back(banner->id);
    return ids;
  };
  EXPECT_THAT(order("home-banner"), ElementsAre("a", "b"));
  BannersOfKind(all, "home-banner").front()->OnClick();
  EXPECT_THAT(order("home-banner"), ElementsAre("b", "a"));
  EXPECT_THAT(order("force-update"), IsEmpty());
}

TEST(CloudAdsBanner, KnowsTheGameBehindItsAddress) {
  const std::string game = Application::identifier, store = "https://apps.example/details";
  const std::pair<std::string, std::string> cases[] = {{store + "?id=" + game, game},
                                                       {store + "?hl=en&id=a%2Eb#top", "a.b"},
                                                       {store + "?paid=1", ""},
                                                       {store, ""},
                                                       {"", ""}};
  for (auto& [url, id] : cases) EXPECT_EQ(CloudAdsBanner(Banner("a", "", url)).GameIdFromUrl(), id) << url;
  EXPECT_TRUE(CloudAdsBanner(Banner("a", "home-banner", cases[0].first)).IsMatchedGame());
}

TEST_F(NewPlayer, IsCountedOnceADayAndForAHundredBannersAtMost) {
  AdsBannerStorage::CountBannerViews({"a", "b", "a"});
  AdsBannerStorage::MarkBannerClicked("b");
  auto counters = AdsBannerStorage::TakeBannerCounters();
  ASSERT_EQ(counters.size(), 2u);
  EXPECT_EQ(counters[0].viewed, 2);
  EXPECT_EQ(counters[1].viewed + 10 * counters[1].clicked, 11);
  EXPECT_THAT(AdsBannerStorage::TakeBannerCounters(), IsEmpty());

  for (int i = 0; i <= 100; ++i) AdsBannerStorage::CountBannerViews({std::to_string(i)});
  AdsBannerStorage::CountBannerViews({"0"});
  counters = AdsBannerStorage::TakeBannerCounters();
  EXPECT_EQ(counters.size(), 100u);
  EXPECT_EQ(counters[0].viewed, 2);

  EXPECT_TRUE(AdsBannerStorage::CanSubmitBannerEvents());
  AdsBannerStorage::SaveBannerEventSubmissionTime();
  EXPECT_FALSE(AdsBannerStorage::CanSubmitBannerEvents());
  DateTime::deviceIsAhead = std::chrono::hours(25);
  EXPECT_TRUE(AdsBannerStorage::CanSubmitBannerEvents());
  DateTime::deviceIsAhead = {};
}

TEST_F(NewPlayer, AsksForBannersOnceADay) {
  EXPECT_FALSE(AdsBannerStorage::GetCachedBanners());
  CloudAdsBannerCollection banners;
  AdsBannerStorage::SetCachedBanners(banners);
  AdsBannerStorage::SaveBannerEventSubmissionTime();
  EXPECT_TRUE(AdsBannerStorage::GetCachedBanners());
  for (int hours : {24, -1}) {  // a clock was wrong
    DateTime::deviceIsAhead = std::chrono::hours(hours);
    EXPECT_FALSE(AdsBannerStorage::GetCachedBanners()) << hours;
  }
  EXPECT_TRUE(AdsBannerStorage::CanSubmitBannerEvents());
  banners.savedDate = "";  // the server says that they stay
  AdsBannerStorage::SetCachedBanners(banners);
  EXPECT_TRUE(AdsBannerStorage::GetCachedBanners());
  banners.savedDate = "some day";
  AdsBannerStorage::SetCachedBanners(banners);
  EXPECT_FALSE(AdsBannerStorage::GetCachedBanners());
  DateTime::deviceIsAhead = {};
}

TEST(CloudAdsBanner, SaysWhatItsWriterMeant) {
  RawCloudAdsBanner raw = Banner("a", "local");
  const std::pair<const char*, const char*> texts[] = {{R"(One\nTwo)", "One\nTwo"},
                                                       {R"(\u2665 "you" \"me\")", "♥ \"you\" \"me\""},
                                                       {"One\nTwo", "One\nTwo"},
                                                       {R"(C:\quay)", R"(C:\quay)"}};
  for (auto& [typed, meant] : texts) {
    raw.text = typed;
    EXPECT_EQ(ToBanner(raw)->content, meant);
  }
  raw.screenType = 1;
  EXPECT_EQ(ToBanner(raw)->screenType, "FreePlay");
  raw.screenName = "EventRegular";
  EXPECT_EQ(ToBanner(raw)->screenType, "EventRegular");
  raw.adsId = "support";
  EXPECT_EQ(ToBanner(raw)->screenType, "FreePlay");
  raw.screenType = -7;
  EXPECT_EQ(ToBanner(raw)->screenType, "StoryMode");
  raw.adsId = "of tomorrow";
  EXPECT_FALSE(ToBanner(raw));
}
