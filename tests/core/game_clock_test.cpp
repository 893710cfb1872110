#include "core/servers/application_client.h"
#include "core/time/clock_commands.h"
#include "core/time/day_mark.h"
#include "core/time/game_time_manager.h"
#include "core/time/time_helper.h"
#include "engine/driver/console.h"
#include "new_player.h"

using namespace quorvel;
using namespace std::chrono_literals;

namespace {

class GameClock : public NewPlayer {
 protected:
  GameClock() {
    ApplicationClient::ServerTimeClient().GetServerTime.answer = [this](auto& onSuccess, auto& onFailed) {
      ++server.asked;
      GetServerTimeResponse response;
      response.utcTime = server.answer;
      server.answer.empty() ? onFailed() : onSuccess(response);
    };
  }
  ~GameClock() override {
    ApplicationClient::Forget();
    DateTime::deviceIsAhead = {};
    PlayerData::IsDebugMode = false;
  }
  static std::string Now() { return TimeHelper::GetNow().Text("yyyy-MM-dd HH:mm:ss"); }

  World world;
  LogCapture log;
  struct {
    std::string answer;
    int asked = 0;
  } server;
};

}  // namespace

// Or each way between the device's clock and the server's would bring hours, and with them energy.
TEST_F(GameClock, IsTheUniversalOneWhereverThePlayerLivesAlsoBeforeAServerTellsIt) {
  for (const char* place : {"Tokyo-9", "LosAngeles8", "London0"}) {
    setenv("TZ", place, 1);
    tzset();
    EXPECT_LT(std::chrono::abs(TimeHelper::GetNow() - DateTime::UtcNow()), 5s) << place;
  }
  unsetenv("TZ");
  tzset();
}

TEST_F(GameClock, TakesWhatAServerSaysIfItIsATime) {
  EXPECT_TRUE(TimeHelper::SetServerTime("2027-01-31T18:00:00.000Z"));
  EXPECT_FALSE(TimeHelper::SetServerTime("soon"));
  EXPECT_EQ(Now(), "2027-01-31 18:00:00");
}

TEST_F(GameClock, BeginsADayOnceWhateverWasStored) {
  const struct {
    std::string stored;  // as any version wrote it
    bool isPast;
  } cases[] = {{"", true},
               {"2026-12-24", true},
               {"24/12/2026", true},
               {"12/24/2026 23:59:59", true},
               {"2026-12-25", false},
               {"2026-12-25 09:00:00", false},
               {"2031-01-01", false}};  // a clock was wrong
  for (auto& [stored, isPast] : cases) {
    preferences.Set("last-time-login", stored);
    preferences.Set("last-time-login-days", "");
    GameTimeManager::Instance().Initialize(DateTime(2026, 12, 25, 18h));
    EXPECT_EQ(DayMark::login.IsPast(), isPast) << stored;
    if (isPast) DayMark::login.SetToday();
    EXPECT_FALSE(DayMark::login.IsPast()) << stored;
    GameTimeManager::Instance().Initialize(DateTime(2026, 12, 26, 0h));
    EXPECT_TRUE(DayMark::login.IsPast()) << stored << ", tomorrow";
  }
}

TEST_F(GameClock, GoesOnWhateverTheDeviceIsSetToAndHoweverLongItSleeps) {
  server.answer = "2026-12-24T18:00:00.250Z";
  GameTimeManager::Instance().RequestTimeSync();
  DateTime::deviceIsAhead = 24h * 400;
  world.Frame(0.75f);
  EXPECT_EQ(Now(), "2026-12-24 18:00:01");
  world.clock.missed += 3000;
  EXPECT_EQ(Now(), "2026-12-24 18:50:01");
}

TEST_F(GameClock, AsksTheServerOnceAnHourEvenIfItIsSilent) {
  server.answer = "2026-12-24T18:00:00.000Z";
  auto& clock = GameTimeManager::Instance();
  clock.RequestTimeSync();
  server.answer = "tomorrow";  // no time
  for (int minute = 0; minute < 150; ++minute) {
    world.clock.missed += 60;
    world.Frame(0.01f);
  }
  EXPECT_EQ(server.asked, 3);
  EXPECT_EQ(Now(), "2026-12-24 20:30:01");

  std::vector<bool> ends;
  for (const char* answer : {"", "2026-12-24T20:00:00.000Z"}) {
    server.answer = answer;
    clock.RequestTimeSync([&](bool isDone) { ends.push_back(isDone); });
  }
  EXPECT_THAT(ends, testing::ElementsAre(false, true));
  EXPECT_EQ(Now(), "2026-12-24 20:00:00");
}

TEST_F(GameClock, LetsOnlyDevelopersTravel) {
  AddClockCommands();
  EXPECT_TRUE(Console::Run("server-clock \"2026-12-24 18:00:00\""));
  GameTimeManager::Instance().RequestTimeSync();
  EXPECT_TRUE(Console::Run("sleep 60"));
  PlayerData::IsDebugMode = true;
  EXPECT_TRUE(Console::Run("dct \"31/12/2027 23:59:59\""));
  EXPECT_EQ(Now(), "2027-12-31 23:59:59");
  PlayerData::IsDebugMode = false;
  EXPECT_EQ(Now(), "2026-12-24 18:01:00");
  EXPECT_FALSE(Console::Run("dct tomorrow"));
}
