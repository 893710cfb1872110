// The program is killed while the player earns and buys as fast as fingers can. Are the books right each
// time?
//
//   KILLS=50 build/debug/tests/test-playthrough --gtest_filter='KilledGame*'
#include <sys/wait.h>

#include <csignal>
#include <thread>

#include "core/player_data.h"
#include "economy/song_unlock.h"
#include "engine/objects/random.h"
#include "engine/widgets/shown.h"
#include "played_song.h"
#include "ui/ad_card.h"
#include "ui/reward_received_popup.h"
#include "ui/ui_commands.h"

using namespace quorvel;

namespace {

void Count(const std::string& page, int more) { Keep(page, Kept<int>(page) + more); }

// Somebody without patience: every button is tapped twice.
class Player {
 public:
  explicit Player(const std::filesystem::path& data, std::uint64_t seed)
      : engine_({.headless = true, .data = data, .seed = seed, .content = {"assets", "build/content"}}) {
    AddUiCommands();
    AddPlayCommands();
    AdCard::Offer();
    Wallet::changed.Add(World::The().Kept(), [](const Money& money, Id reason) {
      Count(Key("book ", money.currency, money.item), money.amount);
      if (money.amount < 0) Count("bought " + reason, 1);
    });
    Scenes::Load("ModeSelect5");
    Wait(0.5f);
  }

  void Live() {
    using Day = void (Player::*)();
    std::vector<Day> days{&Player::TakeRewards, &Player::BuyLooks, &Player::BuySong, &Player::BuyWeek,
                          &Player::SingAndDie};
    for (;;) {
      Wallet::Earn({Currency::coin, 400}, "chest");
      Wallet::Earn({Currency::gem, 2}, "chest");
      (this->*days[std::size_t(Dice().Int(0, int(days.size())))])();
    }
  }

 private:
  void Wait(float seconds) {
    for (int frames = 0; frames < seconds * 60; ++frames) engine_.Step(1 / 60.f);
  }
  bool Tap(const std::string& what) {
    const auto shown = FindShown(what);
    if (!shown) return false;
    for (auto kind : {InputEvent::down, InputEvent::up, InputEvent::down, InputEvent::up}) {
      Input::The().Feed({.kind = kind, .position = shown->at});
      Wait(1 / 60.f);
    }
    Wait(0.4f);
    return true;
  }
  void GoToMenu() {
    Scenes::Load("ModeSelect5");
    Wait(0.5f);
  }

  void TakeRewards() {
    for (auto name :
         {"coins", "gems", "lantern-tickets", "singer", "companion", "opponent", "stage", "music"})
      Console::Run(std::string("reward ") + name);
    while (RewardReceivedPopup::Instance().HasRewardReceived()) Tap("Continue");
    Tap("Continue");
  }
  void BuyLooks() {
    GoToMenu();
    Console::Run("open looks");
    Wait(0.5f);
    for (auto tab : {"Countdown", "Health bar", "Pause"}) {
      Tap(tab);
      for (auto look : {"Neon", "Deep sea"}) Tap(look) && Tap("Unlock");
    }
  }
  void BuySong() {
    GoToMenu();
    Tap("Songs");
    Tap("Overwound") && Tap("Yes");
  }
  void BuyWeek() {
    GoToMenu();
    Tap("Play");
    Tap("Clock Hill") && Tap("Yes");
    Wait(3);
  }
  void SingAndDie() {
    Console::Run("play salt-and-sparks");
    Wait(6);
    if (!GameController::THIS || !GameController::THIS->isPlaying()) return;
    PlayerData::FreeReviveOfferShown = true;
    Console::Run("die HURT_NOTE");
    Wait(4);
    Tap("Gems");
    Wait(3);
    GameConfig.AUTO_PLAY = true;
    Console::Run("seek 1000");
    Wait(10);
    Tap("Watch");
    Wait(7);
    GameConfig.AUTO_PLAY = false;
  }

  Engine engine_;
};

int OpenOf(const std::string& part) {
  int open = 0;
  for (auto& [key, value] : Preferences::The().All())
    open += key.find(part) != key.npos && std::get<int>(value) > 0;
  return open;
}

// What does not fit together in the books of the present store.
std::string Faults() {
  std::string faults;
  auto compare = [&](const std::string& what, int has, int booked) {
    if (has != booked) faults += Key(what, ": ", has, " in place of ", booked, "\n");
  };
  compare("coins", PlayerData::GetCoin(), GameConfig.DEFAULT_PLAYER_COIN + Kept<int>("book coin"));
  compare("gems", PlayerData::GetGem(), Kept<int>("book gem"));
  for (Id ticket : {std::string("lantern-ticket"), std::string("pier-token")})
    compare(ticket, PlayerData::GetGachaItemCount(ticket), Kept<int>("book ticket" + ticket));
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
  const int times = wanted ? std::atoi(wanted) : 5;
  ScratchFolder home;
  Random dice(1);
  for (int life = 0; life < times; ++life) {
    const pid_t game = fork();
    if (game == 0) {
      if (!std::freopen("/dev/null", "w", stderr)) _exit(1);
      Player(home / "player", std::uint64_t(life)).Live();
    }
    std::this_thread::sleep_for(std::chrono::duration<float>(dice.Float(0.5f, 6)));
    kill(game, SIGKILL);
    int how = 0;
    waitpid(game, &how, 0);
    ASSERT_TRUE(WIFSIGNALED(how) && WTERMSIG(how) == SIGKILL) << "it ended by itself";
    Preferences kept(home / "player/preferences.db");
    EXPECT_EQ(Faults(), "") << "after life " << life;
  }
  Preferences kept(home / "player/preferences.db");
  for (auto& [key, value] : kept.All())
    if (key.starts_with("b") && std::holds_alternative<int>(value))
      std::printf("%s: %d\n", key.c_str(), std::get<int>(value));
}
