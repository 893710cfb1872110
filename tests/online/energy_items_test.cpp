#include <fmt/format.h>

#include "core/new_player.h"
#include "core/time/clock_commands.h"
#include "core/time/game_time_manager.h"
#include "core/time/time_helper.h"
#include "economy/wallet.h"
#include "engine/driver/console.h"
#include "online/client/player_info_controller.h"

using namespace quorvel;
using namespace std::chrono_literals;

namespace {

// With 20 at most, one of which comes back every 10 minutes.
class EnergyItems : public NewPlayer {
 protected:
  EnergyItems() {
    oars.id = "oars";
    oars.maxNum = 5;
    GameTimeManager::Instance().Initialize(noon);
  }
  ~EnergyItems() override { Wallet::changed.Clear(); }

  void Have(int count, DateTime since) {
    PlayerData::SetPlayerItem("oars", count);
    PlayerData::SetLastTimeUseItem("oars", since);
  }
  int CountAt(DateTime now) {
    GameTimeManager::Instance().Initialize(now);
    PlayerInfoController::CheckAndRefillItem(oars);
    return PlayerData::GetPlayerItem("oars");
  }
  int minutesSince() const {
    return int((TimeHelper::GetNow() - PlayerData::GetLastTimeUseItem("oars")) / 1min);
  }

  World world;
  ItemMaster oars;
  const DateTime noon{2027, 1, 31, 12h};
  PlayerInfoController& player = PlayerInfoController::Instance();
};

}  // namespace

TEST_F(EnergyItems, ComeBackOneAfterTheOther) {
  const struct {
    int stored;
    Ticks ago;
    int count, minutesLeftOver;
  } cases[] = {
      {3, 25min, 5, 5},     {18, 31min, 20, 11},  // the last one needed no more time
      {20, 31min, 20, 0},                         // nothing to wait for
      {3, -10min, 3, 0},                          // a clock was wrong
      {3, 24h * 366, 3, 0}, {-1, 24h, -1, 0},     // never had any: whoever shows them first gives them all
  };
  for (auto& [stored, ago, count, minutesLeftOver] : cases) {
    Have(stored, noon - ago);
    EXPECT_EQ(CountAt(noon), count) << stored;
    EXPECT_EQ(minutesSince(), minutesLeftOver) << stored;
  }
}

TEST_F(EnergyItems, TellWhetherASongCanStart) {
  Have(2, noon - 25min);
  auto tell = [&](const ItemMaster& item, int required) {
    const auto status = PlayerInfoController::GetEventPlayStatus(item, required);
    return fmt::format("{} {} {} {}", status.canPlay, status.count, status.required,
                       status.secondsUntilEnough);
  };
  EXPECT_EQ(tell(oars, 2), "true 2 2 0");
  EXPECT_EQ(tell(oars, 4), "true 2 4 0");
  EXPECT_EQ(tell(oars, 6), "false 2 6 1200");
  EXPECT_EQ(tell({}, 6), "true 0 0 0");
  EXPECT_EQ(PlayerData::GetPlayerItem("oars"), 2) << "it only asks";
}

TEST_F(EnergyItems, AreTakenWithWhatIsDueAndNeverMoreThanThereAre) {
  std::string booked;
  Wallet::changed.Add(player, [&](const Money& money, Id) { booked += fmt::format("{:+} ", money.amount); });
  Have(20, noon - 5h);
  EXPECT_TRUE(player.UseItem(oars, 1));
  EXPECT_EQ(minutesSince(), 0) << "the first refill counts from now";

  Have(1, noon - 25min);
  EXPECT_TRUE(player.UseItem(oars, 3));
  EXPECT_FALSE(player.UseItem(oars, 1));
  EXPECT_EQ(PlayerData::GetPlayerItem("oars"), 0);
  EXPECT_EQ(booked, "-1 +2 -3 ");
}

TEST_F(EnergyItems, CountUpForWhoeverShowsThem) {
  Have(18, noon - 9min);
  std::vector<std::pair<int, int>> shown;
  player.RegisterItemUpdateCallback("oars", player, [&](int, int) { ADD_FAILURE() << "it was replaced"; });
  player.RegisterItemUpdateCallback("oars", player,
                                    [&](int count, int toFull) { shown.emplace_back(count, toFull); });
  player.StartItemRefillTimer(oars);
  player.UseItem(oars, 1);  // the count that runs goes on from what is left
  auto pass = [&](double seconds) {
    world.clock.missed += seconds;
    for (int frame = 0; frame < 5; ++frame) world.Frame(0.25f);
  };
  pass(60);
  pass(1200);
  pass(1200);
  EXPECT_EQ(shown.front(), std::pair(18, 660));
  EXPECT_EQ(shown[1], std::pair(18, 1199)) << "one was spent and one has come";
  EXPECT_EQ(shown.back(), std::pair(20, 0));
  const auto last = shown.size();
  pass(60);
  EXPECT_EQ(shown.size(), last);

  player.UseItem(oars, 1);
  player.UnregisterItemUpdateCallback("oars", player);
  pass(1200);
  EXPECT_EQ(PlayerData::GetPlayerItem("oars"), 19) << "nobody looks";
  EXPECT_EQ(CountAt(TimeHelper::GetNow()), 20);
}

// Whoever turns a clock gains nothing, whether the game runs or not.
TEST_F(EnergyItems, DoNotMindTheClocks) {
  AddClockCommands();
  auto start = [&](const std::string& time) {  // of the program
    EXPECT_TRUE(Console::Run("server-clock \"" + time + "\""));
    GameTimeManager::Instance().RequestTimeSync();
    PlayerInfoController::CheckAndRefillItem(oars);
    return PlayerData::GetPlayerItem("oars");
  };
  Have(3, noon - 1min);
  EXPECT_EQ(start("2027-01-31 12:00:00"), 3);
  for (const char* device : {"2030-01-01 00:00:00", "2001-01-01 00:00:00"}) {
    EXPECT_TRUE(Console::Run(std::string("device-clock \"") + device + "\""));
    EXPECT_EQ(start("2027-01-31 12:05:00"), 3) << device;
  }
  EXPECT_TRUE(Console::Run("sleep 300"));
  EXPECT_EQ(CountAt(TimeHelper::GetNow()), 4);
  EXPECT_EQ(start("2027-01-31 10:00:00"), 4) << "the server was wrong before, and takes nothing back";
  EXPECT_EQ(start("2027-01-31 10:10:00"), 5);
  DateTime::deviceIsAhead = {};
  ApplicationClient::Forget();
}
