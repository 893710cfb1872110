// Somebody moves to another device and back, and the game or the server is killed at each step of it.
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <csignal>
#include <thread>

#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "engine/objects/world.h"
#include "engine/web/web.h"
#include "online/client/server_clients.h"
#include "scratch_folder.h"
#include "server/functions.h"
#include "server/listener.h"

using namespace quorvel;

namespace {

constexpr int never = -1;  // a step that does not come

class KilledMove : public testing::Test {
 protected:
  ~KilledMove() override { EndServer(); }

  using Way = ServerCall<Arrived(std::string)> IBackupClient::*;
  static constexpr Way away = &IBackupClient::Backup, back = &IBackupClient::Restore;

  // How a life of the game ends: it was killed, or the player has heard an answer. Whoever asks nothing plays
  // until no progress is on its way any more.
  enum End { heardYes, heardNo, wasKilled };
  End Live(const std::string& device, Way way, int killedInFrame = never) {
    return Wait(Fork([&] {
      Preferences preferences(*home / device);
      World world;
      WebClient web;
      GameConfig.IS_CALL_API_REQUEST = 1;
      GameConfig.CLOUD_FUNCTIONS_URL = address;
      GameConfig.CLIENT_DATA_TOKEN = "token";
      ConnectToServers();
      std::optional<End> end;
      if (way)
        (ApplicationClient::BackupClient().*way)(
            code, [&](auto&) { end = heardYes; }, [&] { end = heardNo; });
      for (int frame = 0; way ? !end : IsProgressOnItsWay(); ++frame) {
        web.Frame();
        world.Frame(0.02f);
        if (frame == killedInFrame) raise(SIGKILL);
        preferences.Commit();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
      }
      _exit(end.value_or(heardYes));
    }));
  }
  void Insist(const std::string& device, Way way) {
    for (int tries = 0; tries < 5; ++tries)
      if (Live(device, way) == heardYes) return;
    ADD_FAILURE() << device << " is never answered";
  }

  // Each question is two steps: before it is heard, and before it is answered.
  void StartServer(int killedInStep = never) {
    EndServer();
    int told[2];
    ASSERT_EQ(pipe(told), 0);
    server = Fork([&] {
      backend::Settings settings;
      settings.CLIENT_DATA_TOKEN = "token";
      const backend::Clock clock;
      const backend::Content content(*home / "content", DateTime(2026, 12, 24), clock.Now());
      const backend::Functions functions(*home / "server", content, settings, clock);
      int step = 0;
      auto pass = [&] {
        if (step++ == killedInStep) raise(SIGKILL);
      };
      backend::Listener listener([&](const backend::Request& request) {
        pass();
        auto reply = functions.Answer(request);
        pass();
        return reply.value_or(backend::Reply{.status = 404});
      });
      if (write(told[1], listener.url.data(), listener.url.size()) < 0) _exit(1);
      for (;;) pause();
    });
    char url[100];
    const auto length = read(told[0], url, sizeof url);
    ASSERT_GT(length, 0);
    address.assign(url, std::size_t(length));
    for (int side : told) close(side);
  }
  bool IsServerAlive() const { return waitpid(server, nullptr, WNOHANG) == 0; }
  void EndServer() {
    if (server == 0) return;
    kill(server, SIGKILL);
    waitpid(server, nullptr, 0);
    server = 0;
  }

  // Calls `move` with a way to cut it off at each step: once the game is killed, once the server.
  using CutOff = std::function<void(const std::string& device, Way)>;
  void AtEachStep(const std::function<void(const CutOff&)>& move) {
    for (const bool isServerKilled : {false, true})
      for (int step = 0, cuts = 1; cuts > 0 && !HasFailure(); ++step) {
        SCOPED_TRACE((isServerKilled ? "server, " : "game, ") + std::to_string(step));
        cuts = 0;
        home.emplace();
        StartServer();
        move([&](const std::string& device, Way way) {
          StartServer(isServerKilled ? step : never);
          cuts += Live(device, way, isServerKilled ? never : step) == wasKilled || !IsServerAlive();
          StartServer();
        });
      }
  }

  void Earn(const std::string& device, int coins) {
    Preferences preferences(*home / device);
    PlayerData::SetCoin(PlayerData::GetCoin() + coins);
    PlayerData::SetLoginBonusRewardClaimed("winter", 1, 1);
  }
  int Coins(const std::string& device) {
    const Preferences preferences(*home / device);
    return PlayerData::GetCoin();
  }

  std::optional<ScratchFolder> home;
  const std::string code = "the-code-of-ann";
  std::string address;
  pid_t server = 0;

 private:
  static pid_t Fork(const std::function<void()>& live) {
    const pid_t child = fork();
    if (child != 0) return child;
    if (std::freopen("/dev/null", "w", stderr)) live();
    _exit(heardNo);
  }
  static End Wait(pid_t child) {
    int how = 0;
    waitpid(child, &how, 0);
    return WIFEXITED(how) ? End(WEXITSTATUS(how)) : wasKilled;
  }
};

}  // namespace

TEST_F(KilledMove, LeavesProgressHereOrAtTheServer) {
  AtEachStep([&](const CutOff& cutOff) {
    Earn("old", 4900);  // with the first ones of all
    cutOff("old", away);
    Live("old", nullptr);
    const bool hasArrived = Live("new", back) == heardYes;
    EXPECT_EQ(Coins("old"), hasArrived ? 0 : 5000);
    if (hasArrived) EXPECT_EQ(Coins("new"), 5000);
  });
}

TEST_F(KilledMove, BringsAllOfItOnceToWhoeverAsksAgain) {
  for (const std::string target : {"new", "old"})
    AtEachStep([&](const CutOff& cutOff) {
      Earn("old", 4900);
      Insist("old", away);
      Earn("old", 10);  // what waits there comes along with these
      cutOff("old", away);
      Insist("old", away);
      EXPECT_EQ(Coins("old"), 0);
      Earn("old", 3);
      cutOff(target, back);
      Insist(target, back);
      EXPECT_EQ(Coins(target), target == "old" ? 5013 : 5010);
      if (target == "new") EXPECT_EQ(Coins("old"), 3);
    });
}
