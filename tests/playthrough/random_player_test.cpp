// Somebody who does anything at random on any screen, and now and then wants to be back in the menu. Nothing
// may hold them, nothing of theirs may be lost, and the log may tell of no fault.
//
//   STEPS=100000 SEED=7 build/debug/tests/test-playthrough --gtest_filter='RandomPlayer*'
//
// Each seed is a player, who closes the game now and then and goes on with the same data. Each of these lives
// is a program of its own, so that a crash or an endless frame is found, too. All that they do are lines of a
// script, and the same seed does the same again.
#include <sys/time.h>
#include <sys/wait.h>

#include <csignal>
#include <fstream>
#include <iostream>
#include <set>
#include <sstream>

#include "battle/fight/battle_commands.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_utils.h"
#include "core/time/clock_commands.h"
#include "engine/driver/script.h"
#include "engine/input/keys.h"
#include "engine/objects/random.h"
#include "impatient_player.h"
#include "online/client/server_clients.h"
#include "online/client/server_commands.h"
#include "play/player_commands.h"
#include "screens/shop/shop_commands.h"
#include "touchable.h"
#include "ui/money/purse.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/saving_notice.h"
#include "ui/popups/scene_loading.h"

using namespace quorvel;
namespace keys = engine::Key;

namespace {

// Lines of a life's log that are for this test.
constexpr std::string_view fault = "FAULT: ", seen = "seen: ";

class RandomPlayer : ImpatientPlayer {
 public:
  RandomPlayer(const std::filesystem::path& data, std::uint64_t seed)
      : ImpatientPlayer(data, seed), dice_(seed) {
    ConnectToServers();
    AddClockCommands();
    AddServerCommands();
    AddBattleCommands();
    AddPlayerCommands();
    AddShopCommands();
    SavingNotice::Instance();
    GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 1;
    Scenes::Load("Home");
    Do("wait 1");
  }

  // For so many steps, or until they have left by a button.
  void Live(int steps) {
    GoToMenu();
    while (steps > 0 && !engine_.Quits()) {
      Do(Outing());
      for (int end = steps - dice_.Int(20, 100); steps > end; --steps) Do(Whim());
      GoToMenu();
    }
  }

 private:
  using Lines = std::string;  // of a script

  template <class T = std::string>
  T AnyOf(const std::vector<T>& all) {
    return all[std::size_t(dice_.Int(0, int(all.size())))];
  }
  static std::vector<std::string> NamesOf(const std::string& folder) {
    std::vector<std::string> names;
    for (auto& file : Assets::List(folder)) names.push_back(std::filesystem::path(file).stem().string());
    return names;
  }

  // ==== where one goes from the menu. What is rarely met has to be named, or nobody would come there ====
  Lines Outing() {
    static const std::vector<std::string> rewards = NamesOf("rewards"), screens = [] {
      auto all = NamesOf("screens");
      std::erase(all, "battle-result");  // it leads out of its song
      return all;
    }();
    const std::string song = AnyOf({"tutorial", "salt-and-sparks", "rope-and-reel", "half-past-dusk",
                                    "overwound", "small-hours", "tilt", "at-both-ends"});
    const std::string difficulty = AnyOf({"easy", "normal", "hard", "hell"});
    switch (dice_.Int(0, 20)) {
      case 0: return "wait 1";
      case 1: return "reward " + AnyOf(rewards);
      case 2: return AnyOf({"us 2", "us 6", "duas", "un 3", "full-ads 4"});
      case 3: return "uac\nopen challenges";
      case 4: return "open event " + AnyOf({"lost-letter", "windows-of-dimpsey", "brightest-spark"});
      case 5: return "open look " + AnyOf({"Note", "CountDownStartGame", "HealthBar", "CustomPause"});
      case 6: return "scene " + AnyOf({"Battle", "CloudSong", "Home"});
      case 7: return "company\nscene " + AnyOf({"Battle", "CloudSong"});
      case 8: return "play " + song + "\nresult " + AnyOf({"0", "30", "87", "100"});
      case 9:
        return "company\nanswer GetFakeFoe comes\nbattle " + song + " " + difficulty + " " +
               AnyOf({"bot", "live", "friend", "trainer"});
      case 10:
      case 11:
      case 12:
      case 13: return "open " + AnyOf(screens);
      default: {
        const int alone = int(GameMode::Cloud);  // the ways to play behind it need somebody else
        return "play " + song + " " + difficulty + " " + std::string(NameOf(GameMode(dice_.Int(0, alone))));
      }
    }
  }

  // ==== what one does there ====
  Lines Whim() {
    static constexpr struct {
      int often;
      Lines (RandomPlayer::*lines)();
    } whims[] = {{45, &RandomPlayer::TapButton}, {5, &RandomPlayer::TapAnywhere},
                 {10, &RandomPlayer::Drag},      {14, &RandomPlayer::PressKeys},
                 {6, &RandomPlayer::PressPad},   {6, &RandomPlayer::Type},
                 {4, &RandomPlayer::GoBack},     {3, &RandomPlayer::DoNothing},
                 {7, &RandomPlayer::TurnFate},   {8, &RandomPlayer::TurnTheWorld}};
    int chosen = dice_.Int(0, 108);
    for (auto& whim : whims)
      if ((chosen -= whim.often) < 0) return (this->*whim.lines)();
    return "";
  }
  Lines TapButton() {
    const auto all = Buttons();
    return all.empty() ? "wait 0.5" : Tap(AnyOf(all));
  }
  static Lines Tap(const engine::Shown& button) {
    return fmt::format("# {}\ntap {:.0f} {:.0f}", button.object->Path(), button.at.x, button.at.y);
  }
  static std::vector<engine::Shown> Buttons() {
    std::vector<engine::Shown> buttons;
    auto collect = [&](auto& self, const std::vector<engine::Shown>& all) -> void {
      for (auto& one : all) {
        if (TouchableOf(one)) buttons.push_back(one);
        self(self, one.children);
      }
    };
    collect(collect, ShownNow());
    return buttons;
  }
  Lines TapAnywhere() { return "tap " + Place(); }
  Lines Drag() {
    Lines lines = "down 3 " + Place();
    for (int i = dice_.Int(1, 4); i > 0; --i) lines += "\nmove 3 " + Place();
    return lines + "\nup 3";
  }
  std::string Place() {
    const Vec2 screen = Screen::The().Size();
    return fmt::format("{:.0f} {:.0f}", dice_.Float(0, screen.x), dice_.Float(0, screen.y));
  }
  Lines PressKeys() {  // mostly arrows, which sing
    const std::vector<int> others{keys::enter, keys::tab, keys::space, 'd', 'f', 'p', 'r', '1'};
    const bool sings = dice_.Chance(0.7f);
    Lines lines;
    for (int i = dice_.Int(1, 6); i > 0; --i)
      lines += fmt::format("key {} {}\n", sings ? dice_.Int(keys::up, keys::left + 1) : AnyOf(others),
                           AnyOf({"0.03", "0.2"}));
    return lines;
  }
  Lines PressPad() {
    if (dice_.Chance(0.7f)) return fmt::format("button {} 0.1", dice_.Int(0, 15));
    return "stick " + AnyOf({"Horizontal", "Vertical"}) + AnyOf({" -1 0.2", " 1 0.2"});
  }
  Lines Type() {
    return "type " + AnyOf({"Ann", "x", "Ünï ☃", "12345678901234567890"}) + AnyOf({"", "\nkey 13"});
  }
  Lines GoBack() { return "key 27"; }
  Lines DoNothing() { return fmt::format("wait {}", dice_.Int(1, 10)); }

  // How a song goes on.
  Lines TurnFate() {
    const auto game = GameController::THIS;
    if (!game || !game->isPlaying()) return "wait 0.5";
    return AnyOf({"seek 1000", "seek 1000", "seek 30", "health 1", "die HURT_NOTE", "autoplay"});
  }

  Lines TurnTheWorld() {
    switch (dice_.Int(0, 10)) {
      case 0: return "ads " + AnyOf({"none", "torn", "plenty", "plenty"});
      case 1: return "turn " + AnyOf({"9:16", "9:16", "16:9", "21:9", "3:4", "1:1", "wide", "upright"});
      case 2: return fmt::format("hide {}", dice_.Int(1, 5));
      case 3: return "sleep " + AnyOf({"60", "3600", "86400", "200000"});
      case 4:
        return fmt::format("server-clock \"20{}-0{}-1{} 18:00:00\"", dice_.Int(27, 37), dice_.Int(1, 10),
                           dice_.Int(0, 10));
      case 5: return "company" + AnyOf({"", " 0", " 3"});
      case 6:
        return "answer " +
               AnyOf({"GetPlayer", "GetAllFriends", "GetServerTime", "Find", "GetLeaderBoard",
                      "GetUpToDateEvents", "GetGameResource", "GetCloudSongs", "GetFakeFoe"}) +
               AnyOf({" fails", " never", " comes", " comes"});
      case 7: return "earn " + AnyOf({"coin", "gem"}) + AnyOf({" 1", " 50", " 5000"});
      case 8: return "language " + AnyOf(GameConfig.LANGUAGES_CODE);
      default:
        return "pick " + AnyOf({"", "assets/songs/README.md", "gone.ogg",
                                "build/content/songs/tilt/Level/tilt_Inst.ogg"});
    }
  }

  // ==== doing it ====
  void Do(const Lines& lines) {
    Log("> " + lines);
    constexpr itimerval patience{{}, {60, 0}};  // seconds of work, after which an endless frame is ended
    setitimer(ITIMER_PROF, &patience, nullptr);
    if (!Script::Play("step", lines)) Tell("it cannot be done");
    Script::Play("step", dice_.Chance(0.2f) ? "wait 0.6" : "wait 0.1");
    Look();
  }
  static void Tell(const std::string& what) { Log(std::string(fault) + what); }

  // ==== the way home: by what a button promises, by the back key, and at last by any button ====
  void GoToMenu() {
    constexpr int patience = 80;
    int presses = 0;
    for (; presses < patience && !IsInMenu() && !engine_.Quits(); ++presses) {
      std::vector<engine::Shown> ways = Buttons();
      std::erase_if(ways, [](auto& button) { return !PromisesAWay(button.object->name); });
      if (presses % 3 == 0)
        Do(GoBack());
      else if (!ways.empty() && presses < patience / 2)
        Do(Tap(AnyOf(ways)));
      else
        Do(TapButton());
    }
    Log(fmt::format("home after {} presses, with {} MB", presses, Megabytes()));
    if (engine_.Quits()) return;
    if (!IsInMenu()) {
      Tell("no way leads to the menu\n" + DescribeShown());
      std::_Exit(1);
    }
    CountMoney();
  }
  static bool PromisesAWay(const std::string& name) {
    const auto ways = {"Home", "Back",  "Close", "Exit",     "No", "Stay",
                       "Skip", "Later", "Start", "Continue", "OK"};
    return std::ranges::find(ways, name) != ways.end();
  }
  static bool IsInMenu() {
    return Scenes::ActiveName() == "ModeSelect5" && !Screens::IsAnyOpen() && !SceneLoading::IsShown() &&
           std::ranges::any_of(Buttons(), [](auto& button) { return button.object->name == "Songs"; });
  }

  // ==== what may never be ====
  void CountMoney() {
    if (const std::string faults = FaultsOfPurses(); !faults.empty()) Tell("wrong books: " + faults);
    Do("wait 3");  // until all coins have flown
    if (!IsInMenu() || RewardReceivedPopup::Instance().HasRewardReceived()) return;
    const std::string shown = Purse::Of(Currency::coin)->Owner().Find("Text")->Get<Label>()->text;
    const std::string coins = TextUtils::FormatThousands(PlayerData::GetCoin());
    if (shown != coins) Tell("the purse shows " + shown + " in place of " + coins);
  }
  static int Megabytes() {
    std::ifstream pages("/proc/self/statm");
    int all = 0, resident = 0;
    pages >> all >> resident;
    return resident / 256;
  }
  // A change of scene takes a moment, so only what stays is a fault.
  void Look() {
    std::string place = Scenes::ActiveName();
    for (auto& page : World::The().ActiveScene().AllInChildren<Page>()) place += "/" + page->Owner().name;
    if (places_.insert(place).second) Log(std::string(seen) + place);

    std::set<std::string> odd;
    const auto game = GameController::THIS;
    const bool isSung = game && game->isPlaying();
    const bool isCovered =
        Screens::IsAnyOpen() || CommonPopup::ins().IsShown() || RewardReceivedPopup::Instance().IsShown();
    const bool mayBeCovered = isSung && game->play.mode == GameMode::Online;  // no foe waits for an answer
    if (isSung && isCovered && !mayBeCovered) odd.insert("something lies over a running song");
    if (isSung && AudioManager2::Instance().IsPlayingBGM()) odd.insert("the menu is heard in a song");
    for (auto& each : odd)
      if (odd_.contains(each)) Tell(each);
    odd_ = odd;
  }

  Random dice_;
  std::set<std::string> places_, odd_;
};

// What the log of one life tells.
struct Story {
  explicit Story(const std::filesystem::path& file) {
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);) lines.push_back(line);
  }

  static bool IsFault(const std::string& line) {
    if (line.find("The player's music") != line.npos) return false;  // they had picked something else
    return line.starts_with(fault) || line.starts_with("error: ") || line.find("Sanitizer") != line.npos ||
           line.find("runtime error") != line.npos;
  }
  // The first fault, and what led there. Whoever ended badly may have told none.
  std::string Fault(bool endedWell) const {
    const auto first = std::ranges::find_if(lines, IsFault);
    if (first == lines.end() && endedWell) return "";
    const auto from = lines.end() - first > 20 ? first + 20 : lines.end();
    std::string told;
    for (auto line = from - std::min<std::ptrdiff_t>(from - lines.begin(), 80); line != from; ++line)
      told += *line + "\n";
    return told;
  }

  std::vector<std::string> lines;
};

class RandomPlayers : public testing::Test {
 protected:
  static int Number(const char* name, int usual) {
    const char* wanted = std::getenv(name);
    return wanted ? std::atoi(wanted) : usual;
  }

  void Live(int seed, int life, const std::filesystem::path& data, int steps) {
    const std::filesystem::path log = data.string() + ".log";
    const pid_t game = fork();
    if (game == 0) {
      if (!std::freopen(log.c_str(), "w", stderr)) std::_Exit(1);
      std::setvbuf(stderr, nullptr, _IOLBF, BUFSIZ);
      RandomPlayer(data, std::uint64_t(100 * seed + life)).Live(steps);
      std::fflush(stderr);
      std::_Exit(0);
    }
    int how = 0;
    waitpid(game, &how, 0);
    const Story story(log);
    if (const std::string fault = story.Fault(how == 0); !fault.empty())
      ADD_FAILURE() << fault << "seed " << seed << ", life " << life << ": "
                    << (WIFSIGNALED(how) ? strsignal(WTERMSIG(how)) : "it went on");
    for (auto& line : story.lines) {
      steps_ += line.starts_with("> ");
      std::istringstream places(line.starts_with(seen) ? line.substr(seen.size()) : "");
      for (std::string place; std::getline(places, place, '/');) places_.insert(place);
    }
  }

  std::string NeverSeen() const {
    std::string unseen;
    for (auto folder : {"assets/scenes", "assets/screens"})
      for (auto& file : std::filesystem::directory_iterator(folder))
        if (file.is_regular_file() && !places_.contains(file.path().stem().string()))
          unseen += " " + file.path().stem().string();
    return unseen;
  }

  int steps_ = 0;
  std::set<std::string> places_;
};

}  // namespace

TEST_F(RandomPlayers, AreNeverStuckAndLoseNothing) {
  if (!std::filesystem::exists("build/content/maps"))
    GTEST_SKIP() << "no songs here: build the content first";
  constexpr int lives = 3, inLife = 250;
  const int steps = Number("STEPS", lives * inLife);
  for (int seed = Number("SEED", 1); steps_ < steps; ++seed) {
    ScratchFolder home;
    for (int life = 0; life < lives && steps_ < steps; ++life) Live(seed, life, home / "player", inLife);
    if (std::getenv("STEPS")) std::cout << steps_ << " steps, never seen:" << NeverSeen() << std::endl;
  }
}
