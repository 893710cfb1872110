// A player comes by every day: fetches the gifts, sings, watches an ad, draws for all tickets, and buys. Once
// a day the game is killed in the middle. Are the books right each evening?
//
//   DAYS=30 build/debug/tests/test-playthrough --gtest_filter='ThirtyDays*'    # and tells what it could
//   afford
#include <sys/wait.h>

#include <csignal>

#include "core/time/time_helper.h"
#include "economy/login_bonus.h"
#include "engine/objects/random.h"
#include "impatient_player.h"
#include "ui/money/reward_received_popup.h"

using namespace quorvel;

namespace {

class DailyPlayer : ImpatientPlayer {
 public:
  DailyPlayer(const std::filesystem::path& data, int day, std::uint64_t seed) : ImpatientPlayer(data, seed) {
    DateTime::deviceIsAhead = std::chrono::hours(24 * day);
    PlayerData::FreeReviveOfferShown = true;
    Scenes::Load("ModeSelect5");
    Wait(0.5f);
  }

  void LiveTheDay() {
    FetchGifts();
    for (int song = 0; song < 3; ++song) Sing();
    for (auto draw : {"lantern-lottery", "pier-machine"}) Draw(draw);
    Shop("barrel");
  }

 private:
  void TakeRewards() {
    for (int i = 0; i < 5 && Tap("Continue"); ++i)
      ;
  }
  void FetchGifts() {
    GoToMenu();
    Console::Run("open login-bonus");
    Pay("Claim");
    TakeRewards();
    Shop("welcome-gem");
    Pay("coins-for-an-ad");
    Pay("Watch");
    Wait(7);
  }
  void Shop(const std::string& offer) {
    GoToMenu();
    Console::Run("open shop");
    Pay(offer);
    Pay("Yes, please!");
    Wait(4.5f);
    TakeRewards();
  }
  void Draw(const std::string& draw) {
    GoToMenu();
    Console::Run("open gacha " + draw);
    for (int i = 0; i < 9 && Pay("Draw") && FindShown("Glow"); ++i) {
      Wait(4.5f);
      TakeRewards();
    }
  }
  void Sing() {
    Console::Run("play salt-and-sparks");
    for (int i = 0; i < 20 && !(GameController::THIS && GameController::THIS->isPlaying()); ++i) Wait(1);
    GameConfig.AUTO_PLAY = true;
    Console::Run("seek 1000");
    Await("Watch");
    GameConfig.AUTO_PLAY = false;
  }
};

// Lives in a process of its own, which somebody may kill. False: it broke by itself.
bool Live(const std::filesystem::path& data, int day, std::uint64_t seed, std::optional<float> killedAfter) {
  const pid_t game = fork();
  if (game == 0) {
    if (!std::freopen("/dev/null", "w", stderr)) _exit(1);
    { DailyPlayer(data, day, seed).LiveTheDay(); }
    _exit(0);
  }
  if (killedAfter) {
    std::this_thread::sleep_for(std::chrono::duration<float>(*killedAfter));
    kill(game, SIGKILL);
  }
  int how = 0;
  waitpid(game, &how, 0);
  return WIFEXITED(how) ? WEXITSTATUS(how) == 0 : killedAfter && WTERMSIG(how) == SIGKILL;
}

int Sum(const std::string& part) {
  int sum = 0;
  for (auto& [key, value] : Preferences::The().All())
    if (key.find(part) != key.npos && std::holds_alternative<int>(value)) sum += std::get<int>(value);
  return sum;
}

}  // namespace

TEST(ThirtyDays, EndWithRightBooks) {
  if (!std::filesystem::exists("build/content/maps"))
    GTEST_SKIP() << "no songs here: build the content first";
  const char* wanted = std::getenv("DAYS");
  const int days = wanted ? std::atoi(wanted) : 2;
  ScratchFolder home;
  Random dice(1);
  for (int day = 0; day < days; ++day) {
    ASSERT_TRUE(Live(home / "player", day, std::uint64_t(2 * day), dice.Float(0.5f, 9)));
    ASSERT_TRUE(Live(home / "player", day, std::uint64_t(2 * day + 1), {}));
    Preferences evening(home / "player");
    EXPECT_EQ(FaultsOfPurses(), "") << "on day " << day;
    EXPECT_EQ(Sum("login-bonus-claimed-reward-"), std::min(day + 1, 28));
    EXPECT_EQ(Kept<int>("DailyFreeGemPack_welcome-gem_TotalClaimed"), std::min(day + 1, 3));
    const int draws = Kept<int>("bought draw");
    std::printf("day %d: %d coins, %d gems; %d draws, %d dips, %d looks and voices\n", day + 1,
                PlayerData::GetCoin(), PlayerData::GetGem(), draws, Kept<int>("bought shop"),
                Sum("UnlockCharacter") + Sum("unlock_char_"));
  }
}
