#include <random>

#include "core/time/clock_commands.h"
#include "core/time/time_helper.h"
#include "online/client/player_info_controller.h"
#include "played_song.h"

using namespace quorvel;
using namespace std::chrono_literals;

namespace {

class TurnedClocks : public PlayedSong {
 protected:
  // The program starts, and its title asks a server for the time.
  void Start(bool isOnline = true) {
    engine.reset();
    engine.emplace(
        Options{.headless = true, .data = home, .seed = 1, .content = {"assets", "build/content"}});
    AddClockCommands();
    const std::string time = " \"" + now.Text("yyyy-MM-dd HH:mm:ss") + "\"";
    EXPECT_TRUE(Console::Run(isOnline ? "server-clock" + time : "server-clock off"));
    if (!isOnline) EXPECT_TRUE(Console::Run("device-clock" + time));
    Scenes::Load("Home");
    Run(2);
  }
  void Run(int seconds) {
    for (int frame = 0; frame < seconds * 4; ++frame) engine->Step(0.25f);
    now = now + std::chrono::seconds(seconds);
  }
  void Sleep(int seconds) {
    EXPECT_TRUE(Console::Run("sleep " + std::to_string(seconds)));
    now = now + std::chrono::seconds(seconds);
  }

  DateTime now{2027, 1, 31, 18h};  // for everybody but the player
};

}  // namespace

TEST_F(TurnedClocks, BringEnergyBackNeitherSoonerNorLater) {
  ItemMaster oars;
  oars.id = "oars";
  oars.maxNum = 5;  // and up to 20 can be there
  const DateTime start = now;
  PlayerData::SetPlayerItem("oars", 10);
  PlayerData::SetLastTimeUseItem("oars", start);
  Start();

  std::mt19937 dice(1);
  auto upTo = [&](int most) { return int(dice() % unsigned(most)) + 1; };
  int spent = 0;
  for (int turn = 0; turn < 60; ++turn) {
    switch (upTo(5)) {
      case 1: Run(upTo(30)); break;
      case 2: Sleep(upTo(2000)); break;
      case 3:
        now = now + std::chrono::seconds(upTo(2000));
        Start();
        break;
      default:
        EXPECT_TRUE(Console::Run("device-clock \"" + std::to_string(2000 + upTo(60)) + "-06-01 12:00:00\""));
    }
    while (PlayerInfoController::GetEventPlayStatus(oars, 12).canPlay) {
      EXPECT_TRUE(PlayerInfoController::Instance().UseItem(oars, 3));
      spent += 3;
    }
    PlayerInfoController::CheckAndRefillItem(oars);
    ASSERT_EQ(PlayerData::GetPlayerItem("oars"), 10 + (now - start) / 10min - spent) << "turn " << turn;
  }
  EXPECT_GT(spent, 20);
  DateTime::deviceIsAhead = {};
  ApplicationClient::Forget();
}

TEST_F(TurnedClocks, BringNothingToWhoPlaysNowWithAndNowWithoutAConnection) {
  ItemMaster oars;
  oars.id = "oars";
  oars.maxNum = 5;
  for (const char* place : {"Tokyo-9", "LosAngeles8"}) {
    setenv("TZ", place, 1);
    tzset();
    PlayerData::SetPlayerItem("oars", 3);
    PlayerData::SetLastTimeUseItem("oars", now);
    for (bool isOnline : {true, false, true, false}) {
      Start(isOnline);
      PlayerInfoController::CheckAndRefillItem(oars);
      EXPECT_EQ(PlayerData::GetPlayerItem("oars"), 3) << place;
    }
  }
  unsetenv("TZ");
  tzset();
  DateTime::deviceIsAhead = {};
  ApplicationClient::Forget();
}
