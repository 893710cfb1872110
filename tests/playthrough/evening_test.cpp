// Evenings with a bad connection: while somebody plays, servers fail, fall silent and lie at random.
//
//   EVENINGS=30 build/debug/tests/test-playthrough --gtest_filter='Evening*'
#include <thread>

#include "ads/banner_data.h"
#include "core/modes.h"
#include "core/values/backup_data.h"
#include "core/values/main_storage.h"
#include "engine/driver/script.h"
#include "engine/objects/random.h"
#include "engine/widgets/shown.h"
#include "online/client/server_clients.h"
#include "played_song.h"
#include "screens/backup_popups.h"
#include "selection/songs/tapped_song.h"
#include "server/local_server.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/scenes/screens.h"
#include "ui/ui_commands.h"

using namespace quorvel;
using backend::Fault;

namespace {

class Evening : public PlayedSong {
 protected:
  void SetUp() override {
    if (!std::filesystem::exists("build/content/server/SongData.json"))
      GTEST_SKIP() << "nothing to hand out: build the content first (cmake --build build/content)";
    server.emplace(backend::LocalServer::Options{.content = "build/content/server", .data = home / "server"});
  }

  // ---- what a player does ----

  void StartOn(const std::string& device) {
    PlayedSong::TearDown();
    engine.emplace(Options{.headless = true,
                           .data = home / device,
                           .seed = 1,
                           .content = {server->SettingsFolder(), "assets", "build/content"}});
    AddUiCommands();
    AddPlayCommands();
    ConnectToServers();
    PlayerData::IsAppJustStarted = false;  // or it begins with a lesson
    fullscreenShown = true;                // or a poster takes the tap on "Start", and leads to an event
    Scenes::Load("Home");
    Wait(0.5f);
    EXPECT_TRUE(Reach(IsInMenu)) << "the game does not start";
  }

  // True when it was sung. The player is back in the menu then, in any case.
  bool Sing(const std::string& id) {
    auto& level = *LevelController::ins;
    level.SetGameMode(GameMode::FreePlay);
    const SongPtr song = level.songs.GetSong(id);
    if (!song) return false;  // its catalogue has not come yet
    const auto scene = World::The().ActiveScene().InChildren<SceneController>();
    TappedSong{{.play = level.MakePlay(song, GameMode::FreePlay, Difficulty::normal)}}.Sing(*scene);
    Wait(1);
    auto isSinging = [] { return GameController::THIS && GameController::THIS->isPlaying(); };
    EXPECT_TRUE(Reach([&] { return isSinging() || IsInMenu(); })) << "nothing comes of " << id;
    if (!isSinging()) return false;
    GameConfig.AUTO_PLAY = true;
    EXPECT_TRUE(Console::Run("seek 1000"));
    EXPECT_TRUE(Await([] { return Scenes::ActiveName() == "GameResult"; })) << id << " does not end";
    GameConfig.AUTO_PLAY = false;
    Wait(2);
    GoToMenu();
    return true;
  }

  void GoToMenu() {
    Scenes::Load("ModeSelect5");
    Wait(0.5f);
    EXPECT_TRUE(Reach(IsInMenu)) << "the menu does not come";
  }

  // The progress leaves this device. False: the server did not take it, or nobody knows yet.
  bool MoveAway() {
    return Carry("open backup\nwait 0.5\ntap Move", "Your progress is saved under your code", "Failed");
  }
  bool BringBack(const std::string& id) {
    return Carry("open restore\nwait 0.5\ntap Code\ntype " + id + "\nwait 0.1\ntap OK",
                 "Your progress is back", "Your progress could not be restored!");
  }

  // Bad weather passes, and so does the impatience that gave up a slow load.
  static bool Insist(const std::function<bool()>& tryIt) {
    for (int tries = 0; tries < 20; ++tries)
      if (tryIt()) return true;
    return false;
  }

  // ---- eyes and hands ----

  static bool IsInMenu() {  // it may have opened where the player was last
    return Scenes::ActiveName() == "ModeSelect5" && (FindShown("Songs") || Screens::IsAnyOpen()) &&
           !SceneLoading::Instance().IsLoading() && !CommonPopup::ins().IsShown() &&
           !RewardReceivedPopup::Instance().HasRewardReceived() && !FindShown("Continue");
  }

  static bool IsListed(const std::string& song) {
    const auto& songs = LevelController::ins->songData->listSong;
    return std::ranges::find(songs, song, &Song::id) != songs.end();
  }

  void Wait(float seconds) {
    for (float waited = 0; waited < seconds; waited += frame) {
      if (dice && dice->Chance(0.01f)) ChangeTheWeather();
      engine->Step(frame);
      if (++frames_ % 30 == 0) Look();
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(2));  // servers need time that no game can shorten
  }
  bool Await(const std::function<bool()>& isThere, float seconds = 60) {
    for (float waited = 0; waited < seconds && !isThere(); waited += 0.25f) Wait(0.25f);
    return isThere();
  }
  // As somebody does who waits for five seconds and then takes any way out that is offered. Where all is well
  // there is patience: a busy machine may serve slowly.
  bool Reach(const std::function<bool()>& isThere) {
    const int patience = dice ? 20 : 400;
    for (int quarter = 0; quarter < 2 * patience + 200 && !isThere(); ++quarter) {
      if (!Tap("Start") && !Tap("OK") && !Tap("Continue") && quarter > patience) Tap("Yes") || Tap("Skip");
      Wait(0.25f);
    }
    if (!isThere()) std::puts(DescribeShown().c_str());
    return isThere();
  }

  bool Tap(const std::string& what) {
    const auto shown = FindShown(what);
    for (auto kind : {InputEvent::down, InputEvent::up}) {
      if (shown) Input::The().Feed({.kind = kind, .position = shown->at});
      if (shown) Wait(frame);
    }
    return bool(shown);
  }

  std::optional<backend::LocalServer> server;
  std::optional<Random> dice;  // none: all is well

 private:
  bool Carry(const std::string& steps, const std::string& success, const std::string& failure) {
    auto isAnswered = [&] {
      return IsTextShown(success) || IsTextShown(failure) || IsTextShown(ProgressOnItsWay::text);
    };
    EXPECT_TRUE(Await([&] { return !isAnswered(); })) << "the last answer stays";
    EXPECT_TRUE(Script::Play("carry", steps));
    EXPECT_TRUE(Await(isAnswered)) << DescribeShown();
    const bool isDone = IsTextShown(success);
    Wait(1);
    GoToMenu();
    return isDone;
  }

  void ChangeTheWeather() {
    constexpr const char* places[] = {"/", "/SongData", "/maps", "/clientData", "/songLeaderboard", "/time"};
    constexpr std::pair<Fault, const char*> faults[] = {
        {Fault::notFound, ""}, {Fault::unavailable, ""}, {Fault::stall, "0.2"},
        {Fault::slow, "0.2"},  {Fault::cut, ""},         {Fault::empty, ""},
        {Fault::length, ""},   {Fault::redirect, ""},    {Fault::page, ""}};
    server->faults.Clear();
    for (int number = dice->Int(0, 3); number > 0; --number) {
      const auto& [fault, more] = faults[dice->Int(0, std::size(faults))];
      server->faults.Set(places[dice->Int(0, std::size(places))], fault, more);
    }
  }

  // Nothing on the screen is meant for engineers.
  static void Look() {
    for (auto word : {"rror", "xception", "http", "JSON", "127.0.0.1", "null", "{0}", "<html"})
      EXPECT_FALSE(IsTextShown(word)) << DescribeShown();
  }

  int frames_ = 0;
};

std::map<std::string, std::string> Progress() {
  std::map<std::string, std::string> progress;
  for (auto& entry : BackupData::OfAllProgress()) progress[entry.key] = entry.data;
  return progress;
}

}  // namespace

TEST_F(Evening, IsPlayedToItsEndWhateverTheServersDo) {
  const char* wanted = std::getenv("EVENINGS");
  const int evenings = wanted ? std::atoi(wanted) : 1;
  int newSongs = 0, moves = 0;
  for (int evening = 0; evening < evenings; ++evening) {
    const std::string device = "device " + std::to_string(evening);
    dice.emplace(std::uint64_t(evening));
    StartOn(device);
    bool hasNewSong = false;
    for (int act = 0; act < 8; ++act) {
      const int coins = PlayerData::GetCoin();
      switch (act % 4) {
        case 0:
          EXPECT_TRUE(Insist([&] { return Sing("salt-and-sparks"); })) << "it came with the game";
          break;
        case 1: {
          const bool isSung = Sing("closing-time");
          EXPECT_TRUE(isSung || !hasNewSong) << "it was there before";
          hasNewSong = isSung;
          newSongs += isSung;
          break;
        }
        case 2: StartOn(device); break;
        case 3:
          if (!Insist([&] { return MoveAway(); })) break;
          ++moves;
          Insist([&] { return BringBack(MainStorage::GetBackupDataId()); });
      }
      EXPECT_GE(PlayerData::GetCoin(), coins) << "evening " << evening << ", act " << act;
    }
  }
  EXPECT_GT(newSongs, 0) << "the weather was too bad for this test";
  EXPECT_GT(moves, 0);
}

TEST_F(Evening, AnEmptyDeviceHasAllThatTheOldOneHad) {
  StartOn("old");
  for (auto step : {"earn coin 5000", "earn gem 77", "earn ticket 4 pier-token", "look notes neon"})
    EXPECT_TRUE(Console::Run(step));
  MainStorage::SetPlayerName("Ann of the Quay");
  PlayerData::SetHighScore(GameMode::FreePlay, "closing-time", 1234);
  Keep("NOTE-UnlockCharacterfrom-next-year", 1);
  Keep("NOTE-Color-R-neon", 0.1f);
  EXPECT_TRUE(Reach([] { return IsListed("closing-time"); })) << "the newer catalogue does not come";
  EXPECT_TRUE(Sing("closing-time"));
  const auto progress = Progress();
  const std::string id = MainStorage::GetBackupDataId();
  EXPECT_TRUE(MoveAway());
  EXPECT_EQ(PlayerData::GetGem(), 0);

  StartOn("new");
  EXPECT_TRUE(BringBack(id));
  const auto arrived = Progress();
  for (auto& [key, value] : progress) {
    const auto found = arrived.find(key);
    EXPECT_EQ(found == arrived.end() ? "nothing" : found->second, value) << key;
  }
  for (auto key : {"PlayerCoin", "PlayerGem", "PlayerNameKey", "NOTE-UnlockCharacterfrom-next-year",
                   "NOTE-Color-R-neon"})
    EXPECT_TRUE(progress.contains(key)) << key;
  EXPECT_EQ(PlayerData::GetHighScore(GameMode::FreePlay, "closing-time"), 1234);
}
