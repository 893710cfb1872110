#include "screens/notices.h"

#include "ads/consent_service.h"
#include "ads_by_hand.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/values/player_data.h"
#include "engine/objects/scene.h"
#include "screens/context_screen_manager.h"
#include "screens/game_intro_controller.h"
#include "ui/popups/network_error_controller.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

struct Notices : ScreenTest {
  Object& scene = world.ActiveScene();
};

struct Consent : ConsentService {
  std::optional<std::string> updateError;
  std::string asked;
  void Update(const Request&, Answer answer) override {
    asked += "update ";
    answer(updateError);
  }
  void ShowFormIfRequired(Answer dismissed) override {
    asked += "form ";
    dismissed(std::nullopt);
  }
  bool CanRequestAds() const override { return true; }
};

}  // namespace

TEST_F(Notices, AnUpdateIsDueWhenTheStorySoFarIsDone) {
  auto catalogue = std::make_shared<SongData>();
  catalogue->listSong.resize(3);
  for (int week = 0; week < 3; ++week) catalogue->listSong[week].weekId = "w" + std::to_string(week);
  world.Kept().Add<LevelController>().PrepareListSong(catalogue);
  auto isDue = [](int lastWeek) {
    GameConfig.NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE = lastWeek;
    return NoticeForceUpdateController::ShouldShowForceUpdate();
  };
  PlayerData::SetWeekComplete(GameMode::StoryMode, "w0", 1);
  PlayerData::SetWeekComplete(GameMode::StoryMode, "w1", 1);
  EXPECT_FALSE(isDue(1));
  GameConfig.IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK = 1;
  EXPECT_TRUE(isDue(1));
  EXPECT_FALSE(isDue(2));
  EXPECT_FALSE(isDue(-1));
  PlayerData::SetWeekComplete(GameMode::StoryMode, "w2", 1);
  EXPECT_TRUE(isDue(-1));
  EXPECT_TRUE(isDue(7));  // more than there are
}

TEST_F(Notices, AnErrorThatComesAgainStaysVisible) {
  Object& panel = Object::Make("Panel");
  panel.SetActive(false);
  auto& errors = scene.Add<NetworkErrorController>([&](auto& made) { made.errorPopup = panel; });
  int tries = 0;
  std::function<void()> fail = [&] {
    ++tries;
    errors.Show(fail);
  };
  fail();
  errors.Retry();
  EXPECT_EQ(tries, 2);
  EXPECT_TRUE(panel.IsActive());

  panel.DestroyNow();
  fail();  // nobody can ask for another try
  EXPECT_EQ(tries, 3);
  EXPECT_TRUE(log.Has("errorPopup is null"));
}

TEST_F(Notices, AdsWaitForConsentWhereItIsNeeded) {
  Consent consent;
  ConsentService::ins = &consent;
  auto& manager = scene.Add<ContextScreenManager>();
  AdsByHand ads;
  auto areAdsOn = [&] {
    ads.Restart();
    manager.Init();
    return !ads.started.empty();
  };
  EXPECT_TRUE(areAdsOn());
  EXPECT_EQ(consent.asked, "");
  GameConfig.IS_GDPR_ENABLE = 1;
  EXPECT_TRUE(areAdsOn());
  EXPECT_EQ(consent.asked, "update form ");
  consent.updateError = "no network";
  EXPECT_TRUE(areAdsOn());
  EXPECT_EQ(consent.asked, "update form update ");
  ConsentService::ins = nullptr;
}

TEST_F(Notices, AnIntroThatCannotBeLoadedIsPutAway) {
  WriteFile(home / "scenes/Intro.json", R"({
    "components": [{"type": "GameIntroController", "listGameIntroData": [{"url": "videos/seen"}, {"url": "videos/lost"}],
      "youtubeVideoPlayer": "/Video", "gameIntroContainer": "/Video", "objectsDisableWhenPlay": ["/Title"]}],
    "children": [{"name": "Title"}, {"name": "Video", "active": false, "components": [
      {"type": "Sprite"}, {"type": "VideoPlayer"}, {"type": "YoutubeVideoPlayer"}]}]})");
  Assets::AddRoot(home);
  Keep("gameintro-videos/seen", 1);
  Scenes::Load("Intro");
  Frame();
  Frame();
  auto& intro = *GameIntroController::ins;
  intro.PreloadGameIntro();
  EXPECT_TRUE(intro.IsPreloaded());  // nobody waits for it
  EXPECT_FALSE(world.ActiveScene().Find("Video")->IsActive());
  EXPECT_TRUE(world.ActiveScene().Find("Title")->IsActive());
  intro.PlayGameIntro();
  EXPECT_EQ(Kept<int>("gameintro-videos/lost"), 0);  // it gets another chance
}
