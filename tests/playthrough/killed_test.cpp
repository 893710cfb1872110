// The program is killed while the player earns and buys as fast as fingers can. Are the books right each
// time?
//
//   KILLS=50 build/debug/tests/test-playthrough --gtest_filter='KilledGame*'
#include <sys/wait.h>

#include <csignal>

#include "core/modes.h"
#include "economy/song_unlock.h"
#include "engine/objects/random.h"
#include "impatient_player.h"
#include "ui/money/reward_received_popup.h"

using namespace quorvel;

namespace {

class Player : ImpatientPlayer {
 public:
  Player(const std::filesystem::path& data, std::uint64_t seed) : ImpatientPlayer(data, seed) {
    GameConfig.NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN = 1;
    Scenes::Load("ModeSelect5");
    Wait(0.5f);
  }

  static constexpr int days = 5;  // until everything has been done once
  // Earns before it spends, so that there is something to pay with. The day picks the way by its
  // remainder: day 7 gives 7 % 5 = 2, which buys songs.
  void Live(int day) {
    constexpr void (Player::*ways[days])() = {&Player::TakeRewards, &Player::BuyLooks, &Player::BuySongs,
                                              &Player::BuyWeek, &Player::Sing};
    Wallet::Earn({Currency::coin, 500}, "chest");
    Wallet::Earn({Currency::gem, 2}, "chest");
    (this->*ways[day % days])();
  }

 private:
  void TakeRewards() {
    for (auto name :
         {"coins", "gems", "lantern-tickets", "singer", "companion", "opponent", "stage", "music"})
      Console::Run(std::string("reward ") + name);
    while (RewardReceivedPopup::Instance().HasRewardReceived()) Tap("Continue");
    Tap("Continue");
  }
  void BuyLooks() {
    GoToMenu();
    struct {
      std::string list, look;
    } priced[] = {{"CountDownStartGame", "Neon"},
                  {"HealthBar", "Neon"},
                  {"HealthBar", "Deep sea"},
                  {"CustomPause", "Deep sea"}};
    for (auto& [list, look] : priced) {
      Console::Run("open look " + list);
      Wait(0.5f);
      // Pay comes only if the look was found. It taps three times, so a purchase that went through
      // twice would be booked twice for one open look, and Faults would tell.
      Tap(look) && Pay("Unlock");
    }
  }
  void BuySongs() {
    for (auto song : {"Rope and Reel", "Foghorn Serenade", "Half Past Dusk"}) {
      GoToMenu();
      Tap("Songs");
      Tap(song) && Pay("Yes");
      Wait(3);  // it is sung at once
    }
  }
  void BuyWeek() {
    GoToMenu();
    Tap("Play");
    Tap("Clock Hill") && Pay("Gem");
    Wait(3);
  }
  // Dies, comes back for a gem, wins, and lets an ad multiply the coins.
  void Sing() {
    Console::Run("play salt-and-sparks");
    for (int i = 0; i < 20 && !(GameController::THIS && GameController::THIS->isPlaying()); ++i) Wait(1);
    // With the free offer marked as shown already, the revival has to be paid for, which the test
    // counts at its end.
    PlayerData::FreeReviveOfferShown = true;
    Console::Run("seek 20");
    Wait(1);
    Console::Run("die HURT_NOTE");
    Await("Continue");
    Wait(1.5f);
    Tap("Continue");
    Pay("Gems");
    Wait(3);
    GameConfig.AUTO_PLAY = true;
    Console::Run("seek 1000");
    Await("Watch");
    Wait(1);
    Pay("Watch");
    Wait(7);
    // The setting outlives this day, and the next time this way is taken the player must be able
    // to die again.
    GameConfig.AUTO_PLAY = false;
  }
};

// Counts the entries whose key contains the part and whose number is above zero. The number is
// read only after the key has matched, so all matching entries must hold an int.
int OpenOf(const std::string& part) {
  int open = 0;
  for (auto& [key, value] : Preferences::The().All())
    open += key.find(part) != key.npos && std::get<int>(value) > 0;
  return open;
}

// What does not fit together in the books of the present store.
std::string Faults() {
  std::string faults = FaultsOfPurses();
  auto compare = [&](const std::string& what, int has, int booked) {
    if (has != booked) faults += Key(what, ": ", has, " in place of ", booked, "\n");
  };
  compare("looks", OpenOf("countdown-Unlock") + OpenOf("healthbar-Unlock") + OpenOf("customPause-Unlock"),
          Kept<int>("bought look"));
  compare("songs", OpenOf("unlock_song_"), Kept<int>("bought song"));
  compare("weeks", PlayerData::IsWeekUnlocked(GameMode::StoryMode, "clock-hill"), Kept<int>("bought week"));
  return faults;
}

}  // namespace

TEST(KilledGame, HasRightBooksWheneverItIsStartedAgain) {
  if (!std::filesystem::exists("build/content/maps"))
    GTEST_SKIP() << "no songs here: build the content first";
  const char* wanted = std::getenv("KILLS");
  // A value that is no number counts as 0: no life is lived, and the purchases asked for at the
  // end are missing.
  const int times = wanted ? std::atoi(wanted) : 5;
  ScratchFolder home;
  Random dice(1);
  for (int life = 0; life < times; ++life) {
    int started[2];
    ASSERT_EQ(pipe(started), 0);
    // The engine lives only in the child, which never leaves its endless loop and so never reaches
    // the checks below. The parent opens the store only after the child is dead.
    const pid_t game = fork();
    if (game == 0) {
      if (!std::freopen("/dev/null", "w", stderr)) _exit(1);
      Player player(home / "player", std::uint64_t(life));
      // The first life goes through all five ways before it reports, so each kind of purchase had
      // its turn before any kill. Later lives report at once and begin with another day each.
      for (int day = 0; life == 0 && day < Player::days; ++day) player.Live(day);
      close(started[1]);
      for (int day = life;; ++day) player.Live(day);
    }
    // The parent's own copy of the writing end must go first, or the read below would never see
    // the end of the pipe.
    close(started[1]);
    char nothing;
    EXPECT_EQ(read(started[0], &nothing, 1), 0);  // returns when the player has closed it
    close(started[0]);
    std::this_thread::sleep_for(std::chrono::duration<float>(dice.Float(0, 4)));
    kill(game, SIGKILL);
    int how = 0;
    waitpid(game, &how, 0);
    // A child that crashed or exited earlier also closes the pipe, and is told apart here by how
    // it ended.
    ASSERT_TRUE(WIFSIGNALED(how) && WTERMSIG(how) == SIGKILL) << "it ended by itself";
    // Nothing names this object again, but it must live while Faults reads the present store.
    Preferences kept(home / "player");
    EXPECT_EQ(Faults(), "") << "after life " << life;
  }
  Preferences kept(home / "player");
  // Books in which nothing was ever bought would agree as well.
  for (auto thing : {"look", "song", "week", "revival"})
    EXPECT_GT(Kept<int>(Key("bought ", std::string(thing))), 0) << "nobody has bought a " << thing;
}
