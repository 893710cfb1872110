// Songs of events, from the panel to the stage and back, while servers answer, fail and fall silent: never
// paid for and not sung, never sung without paying.
#include <thread>

#include "ads/banner_data.h"
#include "core/values/main_storage.h"
#include "engine/driver/script.h"
#include "engine/widgets/shown.h"
#include "online/client/server_clients.h"
#include "played_song.h"
#include "server/local_server.h"
#include "ui/scenes/screens.h"
#include "ui/ui_commands.h"

using namespace quorvel;
using backend::Fault;

namespace {

class EventSongs : public PlayedSong {
 protected:
  void SetUp() override {
    if (!std::filesystem::exists("build/content/server/SongData.json"))
      GTEST_SKIP() << "nothing to hand out: build the content first (cmake --build build/content)";
    server.emplace(backend::LocalServer::Options{.content = "build/content/server", .data = home / "server"});
    engine.emplace(Options{.headless = true,
                           .data = home / "player",
                           .seed = 1,
                           .content = {server->SettingsFolder(), "assets", "build/content"}});
    AddUiCommands();
    AddPlayCommands();
    ConnectToServers();
    GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0;
    GameConfig.IS_LOGIN_BONUS_ENABLED = 0;  // or the day's gift lies over the panel
    PlayerData::IsAppJustStarted = false;   // or it begins with a lesson
    MainStorage::SetPlayerName("Hannah");
    fullscreenShown = true;  // or a poster takes the tap on "Start"
    Scenes::Load("Home");
    ASSERT_TRUE(Await([] { return bool(EventService::FindEventById("lamps-of-winter")); }));
    Say("tap Start");
    ASSERT_TRUE(Await([] { return Scenes::ActiveName() == "ModeSelect5"; }));
    Wait(1);
  }

  void Wait(float seconds) {
    for (float waited = 0; waited < seconds; waited += frame) engine->Step(frame);
    std::this_thread::sleep_for(std::chrono::milliseconds(5));  // servers need time that no game can shorten
  }
  // Closes what stands in the way: rewards, and the end of a lost song.
  bool Await(const std::function<bool()>& isThere, float seconds = 100) {
    for (float waited = 0; waited < seconds && !isThere(); waited += 0.25f) {
      if (FindShown("Continue")) Say("tap Continue");
      Wait(0.25f);
    }
    if (!isThere()) std::puts(DescribeShown().c_str());
    return isThere();
  }
  static void Say(const std::string& lines) { ASSERT_TRUE(Script::Play("event", lines)) << DescribeShown(); }

  void OpenPanel(const std::string& screen, const std::string& event) {
    Screens::Open(screen, event);
    ASSERT_TRUE(Await(IsInPanel));
  }
  static bool IsInPanel() { return FindShown("Standing") && !FindShown("Continue"); }
  static bool IsOnStage() { return GameController::THIS && GameController::THIS->isPlaying(); }
  static int Energy() { return PlayerData::GetPlayerItem("lamp-oil"); }

  std::optional<backend::LocalServer> server;
};

}  // namespace

TEST_F(EventSongs, BringPointsToThePanelAndTheBoard) {
  const struct {
    const char *panel, *event;
    bool addsUp;
  } cases[] = {{"farming-event", "lamps-of-winter", true}, {"ranking-event", "brightest-spark", false}};
  for (auto& [panel, event, addsUp] : cases) {
    SCOPED_TRACE(panel);
    OpenPanel(panel, event);
    const int energy = Energy();
    int first = 0;
    for (int time = 1; time <= 2; ++time) {
      if (addsUp && time == 1) server->faults.Set("/songLeaderboard", Fault::cut);
      Say("tap \"Coin for the Eel\"");
      ASSERT_TRUE(Await(IsOnStage));
      EXPECT_EQ(Energy(), energy - time);
      result.reset();
      GameController& game = *GameController::THIS;
      game.onResult.Add(game, [this](int outcome) { result = GameResultType(outcome); });
      Fingers fingers(*LaneGameController::THIS);
      Play(game, &fingers);
      ASSERT_TRUE(Await([] { return Scenes::ActiveName() == "GameResult"; }));
      const int points = PlayerData::GetEventPoint(event);
      if (time == 1) first = points;
      EXPECT_GT(first, 100);
      EXPECT_EQ(points, addsUp ? time * first : first);
      Wait(6);
      EXPECT_TRUE(IsTextShown("PP: " + std::to_string(first)));
      server->faults.Clear();
      Say("tap Next");
      Wait(1);
      ASSERT_TRUE(Await(IsInPanel)) << "the way back leads to the panel";
    }
    Say("tap Leaderboard\nuntil Hannah 20");
    EXPECT_TRUE(IsTextShown(std::to_string(PlayerData::GetEventPoint(event))));
    Say("tap Back\nwait 0.5");
    EXPECT_EQ(PlayerData::GetEventRank(event), 1);
    EXPECT_TRUE(IsTextShown("Your rank: 1"));
    Say("tap Back\nwait 0.5");
    EXPECT_EQ(LevelController::ins->eventId(), "");
  }
}

TEST_F(EventSongs, ThatCannotBeFetchedCostNothing) {
  OpenPanel("farming-event", "lamps-of-winter");
  const int energy = Energy();
  for (Fault fault : {Fault::unavailable, Fault::cut, Fault::page}) {
    server->faults.Set("/maps", fault);
    Say("tap \"Closing Time\"");
    ASSERT_TRUE(Await([] { return bool(FindShown("OK")); }));
    Say("tap OK\nwait 0.5");
    EXPECT_EQ(Energy(), energy);
    EXPECT_TRUE(FindShown("Standing"));
  }
  server->faults.Clear();
  Say("tap \"Closing Time\"");
  ASSERT_TRUE(Await(IsOnStage));
  EXPECT_EQ(Energy(), energy - 1);
}

TEST_F(EventSongs, CostOnceHoweverOftenTheyAreBegun) {
  OpenPanel("farming-event", "lamps-of-winter");
  const int energy = Energy();
  Say("tap \"Coin for the Eel\"");
  ASSERT_TRUE(Await(IsOnStage));
  Say("wait 3\ntap Pause\nwait 1\ntap \"Start over\"\nwait 4");
  ASSERT_TRUE(Await(IsOnStage));
  Say("wait 3\ndie HURT_NOTE\nuntil Continue 20\nwait 1\ntap Continue\nuntil \"No, thanks\" 20\nwait 1\ntap "
      "\"No, thanks\"");
  ASSERT_TRUE(Await([] { return Scenes::ActiveName() == "GameResult"; }));
  EXPECT_EQ(Energy(), energy - 1);
  EXPECT_EQ(PlayerData::GetEventPoint("lamps-of-winter"), 0);
  Wait(6);

  server->faults.Set("/time", Fault::cut);
  Say("tap Home");
  ASSERT_TRUE(Await([] { return Scenes::ActiveName() == "ModeSelect5" && !Screens::IsAnyOpen(); }));
  EXPECT_EQ(LevelController::ins->eventId(), "") << "the panel has not opened again";

  Wait(3);
  ASSERT_TRUE(Await([] { return !FindShown("Continue"); }));
  server->faults.Set("/time", Fault::stall, "60");
  Say("open farming-event lamps-of-winter\nwait 3\nexpect \"Lamps of Winter\"\ntap Back\nwait 0.5");
  EXPECT_FALSE(IsTextShown("Lamps of Winter")) << "nobody has to wait for the server";
}
