// Twenty players, among two hundred others, live through two events: one that adds up all songs, and one that
// counts the best. Servers fail, fall silent and break off, and whoever plays is killed every now and then.
// Does everybody get exactly what the final rank earns?
//
//   LIVES=10 build/debug/tests/test-playthrough --gtest_filter='Prizes*'
//
// kills each of them ten times before and after the end, and lets all of them begin on a stage.
#include <poll.h>
#include <sys/wait.h>

#include <csignal>
#include <set>
#include <thread>

#include "content/reward_type.h"
#include "core/values/main_storage.h"
#include "economy/event_prizes.h"
#include "engine/objects/random.h"
#include "engine/widgets/shown.h"
#include "online/client/player_pp_system.h"
#include "online/client/server_clients.h"
#include "played_song.h"
#include "server/local_server.h"
#include "ui/scenes/screens.h"

using namespace quorvel;
using namespace std::chrono_literals;
using backend::Fault;

namespace {

constexpr auto untilItIsOver = 48h;

struct Season {
  const char *event, *panel;
  EventType type;
  int step;  // between the points of two others
  struct Band {
    int from, to, medals;
  };
  std::vector<Band> bands;

  std::string Medal() const { return std::string(event) + "-medal"; }  // comes from nowhere else
  int MedalsFor(int rank) const {
    for (auto& [from, to, medals] : bands)
      if (from <= rank && rank <= to) return medals;
    return 0;
  }
};
const Season harvest{"harvest",
                     "farming-event",
                     EventType::FARMING,
                     12,
                     {{1, 1, 500}, {2, 40, 200}, {41, 100, 30}, {101, 200, 7}}};
const Season contest{"contest", "ranking-event", EventType::PP_RANKING, 5, {{1, 3, 300}, {4, 150, 40}}};

// ---- the servers, in a process of their own: whoever is killed beside them takes nothing along ----

class Servers {
 public:
  enum Order : char { storm, calm, endEvents };

  explicit Servers(const std::filesystem::path& folder) {
    if (pipe(orders_) != 0 || pipe(answers_) != 0) std::abort();
    process_ = fork();
    if (process_ == 0) Serve(folder);
    Await();
  }
  ~Servers() {
    kill(process_, SIGKILL);
    waitpid(process_, nullptr, 0);
  }
  void operator()(Order order) {
    if (write(orders_[1], &order, 1) == 1) Await();
  }

 private:
  void Await() {
    char done;
    EXPECT_EQ(read(answers_[0], &done, 1), 1);
  }
  [[noreturn]] void Serve(const std::filesystem::path& folder) {
    backend::LocalServer server({.content = folder / "settings", .data = folder});
    Random dice(1);
    bool isStormy = false;
    Order order = calm;
    do {
      if (write(answers_[1], &order, 1) != 1) break;
      pollfd next{.fd = orders_[0], .events = POLLIN, .revents = 0};
      while (poll(&next, 1, 20) == 0)
        if (isStormy) ChangeTheWeather(server, dice);
      if (read(orders_[0], &order, 1) != 1) break;
      isStormy = order == storm;
      server.faults.Clear();
      if (order == endEvents) server.clock.Pass(untilItIsOver);
    } while (true);
    _exit(0);
  }
  static void ChangeTheWeather(backend::LocalServer& server, Random& dice) {
    constexpr std::pair<Fault, const char*> faults[] = {
        {Fault::unavailable, ""}, {Fault::stall, "0.1"}, {Fault::slow, "0.1"}, {Fault::cut, ""},
        {Fault::length, ""},      {Fault::empty, ""},    {Fault::page, ""}};
    server.faults.Clear();
    const auto& [fault, more] = faults[dice.Int(0, std::size(faults))];
    if (dice.Chance(0.6f)) server.faults.Set("/", fault, more);
  }

  int orders_[2], answers_[2];
  pid_t process_;
};

// ---- one of the twenty ----

class Player {
 public:
  const int number;

  Player(const std::filesystem::path& home, int number, std::uint64_t seed, bool isOver)
      : number(number),
        engine_({.headless = true,
                 .data = home / std::to_string(number),
                 .seed = seed,
                 .content = {home / "server/settings", "assets", "build/content"}}) {
    ConnectToServers();
    AddPlayCommands();
    if (isOver) DateTime::deviceIsAhead = untilItIsOver;
    GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0;  // songs begin at once
    MainStorage::SetPlayerName("Singer " + std::to_string(number));
  }

  void DieAfter(int frames) { framesToLive_ = frames; }

  // From the panel of the event to the result.
  void SingOnStage(const Season& season) {
    Scenes::Load("ModeSelect5");
    Wait(10);
    auto isOnStage = [] { return GameController::THIS && GameController::THIS->isPlaying(); };
    Await([&] {
      if (!Screens::IsAnyOpen()) Screens::Open(season.panel, season.event);
      return Tap("Coin for the Eel") || isOnStage();
    });
    if (!Await(isOnStage)) return;
    Scoring& scoring = GameController::THIS->scoring;
    scoring.card.perfectCount = scoring.card.bestCombo = scoring.passedPlayerNoteCount = 100;
    GameController::THIS->EndSong();
    Keep("sung", PlayerData::GetEventPoint(harvest.event));
    Await([] { return Scenes::ActiveName() == "GameResult"; });
  }

  // What a counted song brings, without the stage that it was sung on. It is booked once more in the same
  // frame, to be compared.
  void Sing() {
    const int times = Kept<int>("times"), points = 1 + number * number + times;
    Keep("times", times + 1);
    auto& service = HaveLevel().eventService;
    service.SetCurrentEvent(harvest.event);
    service.AddFarmingPoints(harvest.event, "tilt", points);
    Keep("sung", Kept<int>("sung") + points);
    PlayerPPSystem::Report(contest.event, {.songId = Key("song-", times % 3), .pp = points});
    Wait(5);
  }

  // Once the board has all points. What did not get there comes along with the next song.
  bool SingsUntilAllIsCounted() {
    auto isThere = [this] { return IsOnBoard(harvest.event) && IsOnBoard(contest.event); };
    for (int songs = 0; songs < 10; ++songs) {
      Sing();
      if (Await(isThere, 20)) return PlayerData::GetEventPoint(harvest.event) == Kept<int>("sung");
    }
    return false;
  }

  bool FetchesPrizes() {
    Scenes::Load("ModeSelect5");
    return Await([&] {
      Tap("Claim") || Tap("Continue") || Tap("Back");
      return PlayerData::IsEventRewardClaimed(harvest.event) &&
             PlayerData::IsEventRewardClaimed(contest.event);
    });
  }

 private:
  void Wait(int frames) {
    for (; frames > 0; --frames) {
      engine_.Step(1 / 60.f);
      if (framesToLive_ > 0 && --framesToLive_ == 0) kill(getpid(), SIGKILL);
    }
    std::this_thread::sleep_for(1ms);  // servers need time that no game can shorten
  }
  bool Await(const std::function<bool()>& isThere, int patience = 5000) {
    for (int times = 0; times < patience && !isThere(); ++times) Wait(2);
    return isThere();
  }
  bool Tap(const std::string& what) {
    const auto shown = FindShown(what);
    for (auto kind : {InputEvent::down, InputEvent::up}) {
      if (shown) Input::The().Feed({.kind = kind, .position = shown->at});
      if (shown) Wait(1);
    }
    return bool(shown);
  }
  bool IsOnBoard(const std::string& event) {
    bool isAnswered = false, isThere = false;
    const int points = PlayerData::GetEventPoint(event);
    ApplicationClient::LeaderboardClient().GetLeaderboard(
        GetLeaderboardRequest(event),
        [&](const GetLeaderboardResponse& answer) {
          isAnswered = true;
          for (auto& near : answer.playerPosition)
            isThere |= near.IsMainPlayer() && int(near.score) == points;
        },
        [&] { isAnswered = true; });
    while (!isAnswered) Wait(1);
    return isThere;
  }

  int framesToLive_ = 0;
  Engine engine_;
};

// ---- all of them ----

class Prizes : public testing::Test {
 protected:
  static constexpr int players = 20, others = 200;

  void SetUp() override {
    const auto songs = ReadFile("build/content/SongData.json");
    if (!songs) GTEST_SKIP() << "no songs here: build the content first";
    WriteCatalogue(*songs);
    for (int other = 1; other <= others; ++other)
      for (auto& season : {harvest, contest})
        boards.Post(BoardOf(season), Key("other", other, "_Other ", other, "_pip|default"),
                    other * season.step);
  }

  void WriteCatalogue(std::string songs) const {
    std::string both;
    for (auto& season : {harvest, contest}) {
      EventDataMaster event;
      event.eventId = event.eventName = season.event;
      event.eventType = season.type;
      event.eventWeeksData.emplace_back().weekId = "pier-arcade";
      event.startTime = (DateTime::UtcNow() - 1h).Text("MM/dd/yyyy hh:mm:sstt");
      event.endTime = (DateTime::UtcNow() + 24h).Text("MM/dd/yyyy hh:mm:sstt");
      for (auto& [from, to, medals] : season.bands) {
        RankingRewardData& band = event.rankingRewards.emplace_back();
        band.rankFrom = from;
        band.rankTo = to;
        RewardData& reward = band.rewards.emplace_back();
        reward.rewardType = RewardType::GET_ITEM;
        reward.id = season.Medal();
        reward.num = medals;
      }
      both += ToJson(event) + ",";
    }
    songs.insert(songs.find('[', songs.find("\"eventDataMasters\"")) + 1, both);
    ASSERT_TRUE(WriteFile(home / "server/settings/SongData.json", songs));
  }

  static std::string BoardOf(const Season& season) {
    return GamePlayer::GamePackageId() + "_" + season.event;
  }
  int RankOfPlayer(const Season& season) const {  // whose store is open
    const std::string id = GamePlayer::CachedDeviceId();
    const auto board = boards.Read({.key = BoardOf(season), .deviceId = id});
    return board.playerPosition.empty() ? 0 : board.playerPosition.front().index;
  }

  // Each in a process of its own, some at once. Whoever does not die says whether all went well.
  void EachLives(bool isOver, const std::function<bool(Player&, Random&)>& life) {
    constexpr int atOnce = 4;
    ++lives_;
    std::vector<pid_t> alive;
    for (int number = 0; number < players; ++number) {
      alive.push_back(fork());
      if (alive.back() == 0) {
        if (!std::freopen("/dev/null", "w", stderr)) _exit(1);
        const std::uint64_t seed = std::uint64_t(lives_ * players + number);
        Random dice(seed);
        Player player(home, number, seed, isOver);
        _exit(life(player, dice) ? 0 : 1);
      }
      if (int(alive.size()) == atOnce || number == players - 1) {
        for (pid_t each : alive) ExpectGoodEnd(each);
        alive.clear();
      }
    }
  }
  void ExpectGoodEnd(pid_t player) const {
    int how = 0;
    waitpid(player, &how, 0);
    EXPECT_TRUE((WIFEXITED(how) && WEXITSTATUS(how) == 0) || (WIFSIGNALED(how) && WTERMSIG(how) == SIGKILL))
        << "in life " << lives_;
  }

  ScratchFolder home;
  const backend::Boards boards{home / "server/boards"};

 private:
  int lives_ = 0;
};

}  // namespace

TEST_F(Prizes, AreExactlyWhatTheFinalRankEarns) {
  const char* wanted = std::getenv("LIVES");
  const int lives = wanted ? std::atoi(wanted) : 1;
  Servers servers(home / "server");

  servers(Servers::storm);
  for (int life = 0; life < lives; ++life)
    EachLives(false, [&](Player& player, Random& dice) {
      if (life == 0 && (wanted || player.number >= players - 2))
        player.SingOnStage(player.number % 2 == 0 ? harvest : contest);
      player.DieAfter(dice.Int(5, 60));
      while (true) player.Sing();
      return true;
    });
  servers(Servers::calm);
  EachLives(false, [](Player& player, Random&) { return player.SingsUntilAllIsCounted(); });

  servers(Servers::endEvents);
  servers(Servers::storm);
  for (int life = 0; life < lives; ++life)
    EachLives(true, [](Player& player, Random& dice) {
      player.DieAfter(dice.Int(10, 300));
      return player.FetchesPrizes();
    });
  servers(Servers::calm);
  EachLives(true, [](Player& player, Random&) { return player.FetchesPrizes(); });

  std::set<int> won;
  for (int number = 0; number < players; ++number) {
    Preferences kept(home / std::to_string(number));
    int best = others;
    for (auto& season : {harvest, contest}) {
      const int rank = RankOfPlayer(season), medals = PlayerData::GetGachaItemCount(season.Medal());
      EXPECT_EQ(medals, season.MedalsFor(rank)) << number << " has rank " << rank << " of " << season.event;
      won.insert(medals);
      best = std::min(best, rank);
    }
    EXPECT_EQ(PlayerData::GetCurrentLocalFrameId() != "default", best <= 10) << number;
  }
  EXPECT_GT(won.size(), 4) << "too few ranks to prove anything";
}
