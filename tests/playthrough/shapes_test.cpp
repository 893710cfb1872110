// Every screen in every shape of window, while news of achievements are told: texts and buttons lie on the
// screen, and none on another.
#include <fmt/format.h>

#include "achievements/achievement.h"
#include "ads/ads_banner_storage.h"
#include "battle/fight/battle_commands.h"
#include "core/modes.h"
#include "core/values/application.h"
#include "core/values/main_storage.h"
#include "engine/draw/seen_places.h"
#include "engine/driver/script.h"
#include "engine/widgets/reach.h"
#include "engine/widgets/scroll_view.h"
#include "online/client/scripted_server.h"
#include "online/client/server_commands.h"
#include "played_song.h"
#include "screens/achievements/achievement_notification.h"
#include "screens/shop/shop_commands.h"
#include "sight.h"
#include "stage/character.h"
#include "stage/map_data.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/ad_card.h"
#include "ui/popups/common_popup.h"
#include "ui/scenes/scene_controller.h"
#include "ui/scenes/screens.h"
#include "ui/ui_commands.h"

using namespace quorvel;

namespace {

const std::string shapes[] = {"9:21", "9:16", "3:4", "4:3", "16:9", "21:9"};

class EveryShape : public PlayedSong, public testing::WithParamInterface<std::string> {
 protected:
  void SetUp() override {
    PlayedSong::SetUp();
    if (!engine) return;
    AddUiCommands();
    AddServerCommands();
    AddBattleCommands();
    AddShopCommands();
    AdCard::Offer();
    MainStorage::SetPlayerName("Ann");  // or others ask for it first
    Go("ModeSelect5");
    Do("company\nconfig IS_ENABLE_ONLINE_MODE 1");
  }
  void TearDown() override {
    ApplicationServerHost::server.reset();
    PlayedSong::TearDown();
    Screen::The().SetWindow({1080, 1920});
  }

  void Go(const std::string& scene) {
    SceneController::SetScreenOrientation(scene);
    Scenes::Load(scene);
    Pass(1);
  }
  void Pass(float seconds) {
    constexpr float step = 0.1f;
    for (float passed = 0; passed < seconds; passed += step) engine->Step(step);
  }
  static void Do(const std::string& lines) { ASSERT_TRUE(Script::Play(lines, lines)); }

  void Look(const std::string& where) {
    HaveNews();
    const std::string found = Sight::Faults();
    if (!found.empty()) faults += where + ":\n" + found;
    Touch(where);
  }
  // On a phone 65 mm wide, whatever one touches reaches 9 mm in both directions, whichever way one holds it.
  void Touch(const std::string& where) {
    constexpr float least = 0.96f * thumb;  // 9 mm, rounded
    constexpr float rim = thumb / 2;        // of the screen, which cuts off what is there
    const Vec2 screen = Screen::The().Size();
    const bool isTablet = screen.x > screen.y && screen.x < 1.5f * screen.y;  // larger than any phone
    if (isTablet) return;
    for (const Button* button : Sight::Buttons()) {
      const Ref<Object> above = button->Owner().Parent();
      if (above && above->InParents<Button>()) continue;  // that does the same
      const Vec2 middle = ToScreen(button->Owner(), button->Area().Center());
      if (middle.y < rim || middle.y > screen.y - rim || IsCutOff(*button)) continue;
      const auto isMeant = [&](Vec2 at) {
        const Ref<Widget> meant = MeantAt(at);
        return meant && meant->Owner().IsBelow(button->Owner());
      };
      if (!isMeant(middle)) continue;  // something lies over it
      const auto reach = [&](Vec2 way) {
        float length = 0;
        for (const float step : {16.f, 4.f, 1.f})
          while (length < thumb && isMeant(middle + way * (length + step))) length += step;
        return length + 1;
      };
      const float width = reach({-1, 0}) + reach({1, 0}), height = reach({0, -1}) + reach({0, 1});
      if (std::min(width, height) < least)
        thumbs += fmt::format("{}: {} {}x{}\n", where, Sight::PathOf(button->Owner()), width, height);
    }
  }
  // Scrolled so far that the list's edge runs through what one touches.
  static bool IsCutOff(const Button& button) {
    const Ref<ScrollView> list = button.Owner().InParents<ScrollView>();
    if (!list) return false;
    const float middle = ToScreen(button.Owner(), button.Area().Center()).y;
    const Rect shown = list->Area();
    return middle < ToScreen(list->Owner(), {shown.x, shown.y}).y + thumb / 2 ||
           middle > ToScreen(list->Owner(), {shown.x, shown.Top()}).y - thumb / 2;
  }
  void HaveNews() {
    auto& news = AchievementNotificationController::Instance();
    if (news.IsShown()) return;
    const auto all = Assets::Load<AchievementCollection>("achievements/AchievementCollection");
    news.Tell({all->allAchievements.begin(), all->allAchievements.begin() + 2});
    Pass(0.3f);
  }
  // Somebody changes the window meanwhile.
  void LookInEveryShape(const std::string& where) {
    for (auto& shape : shapes) {
      const bool isWide = Screen::The().AsksForWide();
      Do("turn " + shape);
      isWide ? Screen::The().SetOrientation(Orientation::landscape) : Screen::The().FollowWindow();
      Pass(0.3f);
      Look(where + " in " + shape);
    }
  }
  std::string faults, thumbs;
};

std::vector<std::string> TemplatesIn(const std::string& folder) {
  std::vector<std::string> names;
  for (auto& file : std::filesystem::directory_iterator("assets/" + folder))
    if (file.path().extension() == ".json") names.push_back(file.path().stem());
  return names;
}

// One of each kind that the title has a place for, and a second one behind the first.
CloudAdsBannerCollection News() {
  CloudAdsBannerCollection all;
  for (const char* kind : {"home-banner", "home-banner", "support", "home-fullscreen", "force-update"}) {
    RawCloudAdsBanner& banner = all.banners.emplace_back();
    banner.id = banner.adsId = kind;
    banner.text = "The arcade closes.\\nOne last waltz?";
    banner.gameVersion = "99";
    banner.gamePackageIds = {Application::identifier};
  }
  return all;
}

// Some screens show little until one says what they are about.
std::string AboutOf(const std::string& screen) {
  const std::pair<const char*, const char*> subjects[] = {
      {"song-", "salt-and-sparks"},       {"event-prize", "windows-of-dimpsey 3 1200"},
      {"farming-", "windows-of-dimpsey"}, {"ranking-", "brightest-spark"},
      {"event-", "windows-of-dimpsey"},   {"look", "Note"}};
  for (auto& [beginning, subject] : subjects)
    if (screen.starts_with(beginning)) return subject;
  return "";
}

std::string NameOfTest(const testing::TestParamInfo<std::string>& test) {
  std::string name = test.param;
  std::ranges::replace(name, ':', 'x');
  return name;
}

class Menus : public EveryShape {};
class Songs : public EveryShape {};

}  // namespace

TEST_P(Menus, ShowAllOfTheirTextsAndButtons) {
  Do("turn " + GetParam());
  AdsBannerStorage::SetCachedBanners(News());
  GameConfig.IS_CALL_API_REQUEST = 1;
  Go("Home");
  GameConfig.IS_CALL_API_REQUEST = 0;
  Do("until \"New Version\" 5\nwait 0.5");
  Look("a newer version");
  Do("key 27\nwait 0.5");
  Look("a poster");
  Do("key 27\nwait 0.5");
  Look("title");
  Go("Battle");
  Look("battles");
  Go("CloudSong");
  Look("shared songs");
  Go("ModeSelect5");
  Do("open events\nwait 1\ntap \"The Lost Letter\"\nuntil \"Clean Sweep\"\nwait 1");
  Look("weeks of an event");
  Go("ModeSelect5");
  Look("menu");
  for (auto& screen : TemplatesIn("screens")) {
    if (screen == "gacha-carousel")  // waits for something to draw
      Do("carousel sea-chest singer\nwait 7");
    else
      Screens::Open(screen, AboutOf(screen));
    Pass(1);
    Look(screen);
    while (Screens::IsAnyOpen()) {
      Screens::Close();
      Pass(0.5f);
    }
  }
  Do("open challenges\nwait 1\ntap salty-start\nwait 1");
  Look("a challenge");
  for (auto& reward : TemplatesIn("rewards")) {
    Do("reward " + reward + "\nwait 1");
    Look("reward " + reward);
    RewardReceivedPopup::Instance().Hide();
    Pass(1);
  }
  for (int answers = 1; answers <= 4; ++answers) {
    Do(fmt::format("ask \"Do you want to leave the game?\" {}\nwait 0.5", answers));
    Look(fmt::format("a question with {} answers", answers));
  }
  CommonPopup::ins().Hide();
  Do("wait 0.5\nad\nwait 2");
  Look("an ad");
  EXPECT_EQ(faults, "");
  EXPECT_EQ(thumbs, "");
}
INSTANTIATE_TEST_SUITE_P(Of, Menus, testing::ValuesIn(shapes), NameOfTest);

TEST_P(Songs, ShowAllOfTheirTextsAndButtonsInEveryWindow) {
  Do("play salt-and-sparks normal " + GetParam() + "\nwait 3");
  LookInEveryShape("song");
  Do("key 27\nwait 1");
  LookInEveryShape("pause");
  Do("key 27\nwait 5");
  if (!GameController::THIS->isPreparing()) {
    Do("die NONE\nwait 3");
    LookInEveryShape("last mistake");
    Pass(6);
    LookInEveryShape("defeat");
  }
  for (const char* percent : {"0", "93"}) {
    Do(fmt::format("result {}\nwait 2", percent));
    LookInEveryShape(fmt::format("result of {} percent", percent));
    Pass(7);
    LookInEveryShape(fmt::format("result of {} percent, later", percent));
  }
  EXPECT_EQ(faults, "");
}

// Shared songs are sung as those of the list.
static std::vector<std::string> WaysWithoutServers() {
  std::vector<std::string> ways;
  for (const Mode& mode : Modes())
    if (!mode.isShared && mode.mode != GameMode::Online) ways.emplace_back(NameOf(mode.mode));
  return ways;
}
INSTANTIATE_TEST_SUITE_P(In, Songs, testing::ValuesIn(WaysWithoutServers()), NameOfTest);

class Singers : public EveryShape {};
TEST_P(Singers, StandWhereNoNotePassesInAWideWindow) {
  Do("turn " + GetParam() + "\nplay every-lamp-in-town\nwait 9");  // both have sung
  const LaneGameController& game = *LaneGameController::THIS;
  const auto lane = [&](int which) {
    return game.mainCamera->WorldToScreen({game.boards[0]->LaneX(which), 0}).x;
  };
  const auto singer = [&](const Ref<Character>& who) {
    return game.mapCamera->WorldToScreen(who->GetCenterPosition()).x;
  };
  const float width = lane(1) - lane(0);
  EXPECT_LT(singer(game.mapData->opPlayer), lane(0) - width);
  EXPECT_GT(singer(game.mapData->myPlayer), lane(3) + width);
}
INSTANTIATE_TEST_SUITE_P(Of, Singers, testing::Values("4:3", "16:9", "21:9"), NameOfTest);

class SongsOfTwo : public EveryShape {};
TEST_P(SongsOfTwo, ShowAllOfTheirTextsAndButtonsInEveryWindow) {
  Do("battle salt-and-sparks normal " + GetParam() + "\nuntil \"I like quiet.\" 12");
  LookInEveryShape("words of the song");
  Do("wait 4");
  LookInEveryShape("battle");
  Do("lose\nwait 8");
  LookInEveryShape("result");
  EXPECT_EQ(faults, "");
}
INSTANTIATE_TEST_SUITE_P(Against, SongsOfTwo, testing::Values("live", "bot"), NameOfTest);

// While hints are read, and the singers have a word between the notes.
class SongsWithWords : public EveryShape {};
TEST_P(SongsWithWords, ShowAllThatIsToldInEveryWindow) {
  for (std::string hands : {"keys", "fingers"}) {
    Do("hands " + hands + "\nplay salt-and-sparks normal " + GetParam() + "\nuntil \"I like quiet.\" 14");
    LookInEveryShape(hands);
    Do("seek 46\nuntil \"Then why is your foot tapping?\" 9");
    LookInEveryShape(hands + ", later");
  }
  EXPECT_EQ(faults, "");
}
INSTANTIATE_TEST_SUITE_P(In, SongsWithWords,
                         testing::Values("FreePlay", "FreePlayNoteUp", "FreePlayShottingGame",
                                         "TilesHopFreePlay", "FreePlayLandscape"),
                         NameOfTest);
