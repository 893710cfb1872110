// Promotion banners on the title screen, and those behind the last week.
#include "ads/ads_banner_storage.h"
#include "ads/banner_data.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "content/remote_config.h"
#include "core/servers/application_client.h"
#include "core/values/application.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "engine/objects/json.h"
#include "engine/objects/scene.h"
#include "engine/web/web.h"
#include "ui/screen_test.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

// Answers the title screen's questions in place of a server. GetBanners hands out answer as it is
// when asked, so a test can change it until it calls Start, and the counters that the game reports
// end up in told.
class Banners : public ScreenTest {
 protected:
  Banners() {
    auto& server = ApplicationClient::AdsBannerClient();
    server.GetBanners.Answer([this] {
      ++asked;
      return answer;
    });
    server.SubmitBannerEvents.Answer([this](const AdsBannerEventRequest& events) {
      // A later report replaces the earlier one, so told holds the latest.
      told = events.bannerCounters;
      return GeneralResponse();
    });
    // A full-screen banner comes once a run, so clearing the flag makes each test a run of its
    // own.
    fullscreenShown = false;
    PlayerData::SetNumberTimePlayGame(1);
    GameConfig.ENABLE_TO_LOAD_SONG_DATA = GameConfig.ENABLE_TO_LOAD_SONG_DATA_ADS = 0;
    for (const char* text : {"First news", "Second news"}) {
      RawCloudAdsBanner& banner = answer.banners.emplace_back();
      banner.id = banner.text = text;
      banner.adsId = "home-banner";
      // The address names this very game, which is why a tap leads on into it.
      banner.url = std::string("https://apps.example/details?id=") + Application::identifier;
    }
  }
  // The answers above hold a pointer to this fixture, so the clients must forget them before it is
  // gone.
  ~Banners() override { ApplicationClient::Forget(); }

  // The mark of a fresh start is set anew for each call, but fullscreenShown is left alone.
  // Several calls in one test are therefore several starts within the same run.
  void Start() {
    PlayerData::IsAppJustStarted = true;
    Scenes::Load("Home");
    Play(0.5f);
  }

  CloudAdsBannerCollection answer;
  int asked = 0;
  std::vector<BannerCounter> told;
  WebClient web;  // nothing ever comes of what others ask
};

}  // namespace

TEST_F(Banners, LeadIntoTheGame) {
  Start();  // nobody is asked
  EXPECT_EQ(asked, 0);
  EXPECT_FALSE(IsTextShown("First news"));

  // From here on the game may ask its server, so the next start has banners to show.
  GameConfig.IS_CALL_API_REQUEST = 1;
  Start();
  EXPECT_TRUE(IsTextShown("First news"));
  Tap("Next");
  EXPECT_TRUE(IsTextShown("Second news"));
  Tap("Second news");
  Play(0.5f);
  EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");

  Start();  // what was tapped comes last; the list is still fresh, and the server hears what has happened
  EXPECT_TRUE(IsTextShown("First news"));
  EXPECT_EQ(asked, 1);
  // Joining the counters into one text checks their order and number along with their values.
  std::string counted;
  for (auto& each : told) counted += fmt::format("{}: {} {}, ", each.bannerId, each.viewed, each.clicked);
  EXPECT_EQ(counted, ": 2 0, First news: 1 0, Second news: 0 2, ");  // there were no posters and no support
}

TEST_F(Banners, FillTheScreenOnceARun) {
  GameConfig.IS_CALL_API_REQUEST = 1;
  // The second banner keeps its place on the title screen, and so it is what remains at the next
  // start.
  answer.banners.front().adsId = "home-fullscreen";
  Start();
  EXPECT_TRUE(IsTextShown("First news"));
  Tap("Close");
  Start();
  EXPECT_FALSE(IsTextShown("First news"));
  EXPECT_TRUE(IsTextShown("Second news"));
}

TEST_F(Banners, FitAWindowThatTurnsWhileTheyOpen) {
  GameConfig.IS_CALL_API_REQUEST = 1;
  answer.banners.front().adsId = "home-fullscreen";
  // Frames are counted out one by one to stop at the first that shows the banner, since the window
  // has to turn while it is still opening.
  Scenes::Load("Home");
  while (!IsTextShown("First news")) Frame();
  Screen::The().SetWindow({1920, 1080});
  Screen::The().FollowWindow();
  Play(0.5f);
  const auto close = FindShown("Close");
  // The upright window comes back before ASSERT_TRUE, which leaves the test when it fails. Later
  // tests would otherwise begin with the wide one.
  Screen::The().SetWindow({1080, 1920});
  ASSERT_TRUE(close);
  // The wide window is 1080 high, so a button still placed for a height of 1920 could lie above
  // its edge.
  EXPECT_LT(close->at.y, 1080);
}

TEST_F(Banners, OfTheOlderServiceFindTheirPlaces) {
  // A gameId of just the platform speaks to every game on it, while one with the identifier in
  // front speaks to this game. Both kinds want the same place here, and the one for this game has
  // to be seen.
  const std::string own = std::string(Application::identifier) + ".Android";
  const BannerDataList sent = *FromJson<BannerDataList>(R"({"list": [
      {"gameId": "Android", "adsId": "home-banner", "text": "for all"}, {"gameId": ")" +
                                                        own + R"(", "adsId": "home-banner", "text": "for us"},
      {"gameId": "Android", "adsId": "home-fullscreen", "text": "a poster"}]})");
  Start();  // nothing has come yet
  EXPECT_FALSE(IsTextShown("for us"));
  // The title screen is open already, so the list must be filled first and the event raised after
  // it to bring the banners in.
  listBanner = sent.list;
  onListBanner();
  Play(0.1f);
  EXPECT_TRUE(IsTextShown("for us"));
  EXPECT_TRUE(IsTextShown("a poster"));
  Start();
  EXPECT_TRUE(IsTextShown("for us"));
  EXPECT_FALSE(IsTextShown("a poster"));  // once a run
  // The list outlives the test, and the next one must not find these banners in it.
  listBanner.clear();
}

TEST_F(Banners, LeadToTheirScreenBeforeTheFirstSong) {
  PlayerData::SetNumberTimePlayGame(0);
  GameConfig.IS_CALL_API_REQUEST = 1;
  Start();
  Tap("First news");
  Play(0.5f);
  EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");
}

TEST_F(Banners, TellWhereTheProgressWaitsForANewerGame) {
  RawCloudAdsBanner& banner = answer.banners.emplace_back();
  banner.adsId = "force-update";
  banner.gameVersion = "99";
  banner.gamePackageIds = {Application::identifier};
  banner.url = "the new version";
  GameConfig.IS_CALL_API_REQUEST = 1;
  // The backup's success is kept here instead of being called, so that the test decides when the
  // backup is done.
  ThenTake<Arrived> arrive;
  ApplicationClient::BackupClient().Backup.answer = [&](auto&, auto& onSuccess, auto&) {
    arrive = onSuccess;
  };
  Start();
  Tap("Update");
  EXPECT_FALSE(log.Has("the new version")) << "it is on its way";
  // The new version is opened after two steps: the backup has arrived, and the player has
  // confirmed the message that shows its id.
  arrive({});
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("Your progress is safe"));
  EXPECT_TRUE(IsTextShown(MainStorage::GetBackupDataId()));
  Tap("OK");
  EXPECT_TRUE(log.Has("the new version"));
}

TEST_F(Banners, PromoteWeeksThatTheGameDoesNotHave) {
  auto catalogue = std::make_shared<SongData>();
  Song& song = catalogue->listSong.emplace_back();
  song.id = song.weekId = "quay";
  song.singer = "Lantern Quay";
  world.Kept().Add<LevelController>().PrepareListSong(catalogue);
  GameConfig.IS_CALL_API_REQUEST = GameConfig.USE_VASK_ADS_BANNER = 1;
  GameConfig.IS_GET_BANNER_FROM_REMOTE_CONFIG = 1;
  // Of these six, "Lantern Quay" goes because the catalogue has that singer, the empty week and
  // the second "Winter" go too, and "Spring" belongs to another platform. "Summer" stays although
  // its platform is written in small letters and its game is another one, which leaves "Winter"
  // and "Summer".
  RemoteConfig::Arrive(R"({"banner": {"list": [
      {"gameId": "a.Android", "week": "Lantern Quay"}, {"gameId": "a.Android", "week": "Winter"}, {"gameId": "a.Android", "week": ""},
      {"gameId": "a.Android", "week": "Winter"}, {"gameId": "a.Other", "week": "Spring"}, {"gameId": "b.android", "week": "Summer"}]}})");
  listWeekBanner.clear();
  Start();
  std::vector<std::string> weeks;
  for (auto& banner : listWeekBanner) weeks.push_back(banner.week);
  EXPECT_THAT(weeks, ElementsAre("Winter", "Summer"));
  EXPECT_EQ(asked, 0);  // it is the one service or the other
  // The week banners and the remote config are shared beyond this test, so both are emptied at its
  // end.
  listWeekBanner.clear();
  RemoteConfig::Forget();
}

TEST_F(Banners, StayCountedWhileNoServerTakesIt) {
  GameConfig.IS_CALL_API_REQUEST = 1;
  AdsBannerStorage::CountBannerViews({"lamp"});
  ServerQuestion::SetFate("SubmitBannerEvents", Fate::fails);
  Start();
  // The fate is kept by the question's name, so it is put back before other tests ask.
  ServerQuestion::SetFate("SubmitBannerEvents", Fate::comes);
  const auto counters = AdsBannerStorage::TakeBannerCounters();
  // Exactly one entry means that the failed report neither lost the counter nor put it back twice.
  EXPECT_EQ(std::ranges::count(counters, "lamp", &BannerCounter::bannerId), 1);
}
