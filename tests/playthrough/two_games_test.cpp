// Two games of two players meet over real servers and battle, while the connection, the servers or one of the
// games fail them. Each is the whole program, and a second takes a second.
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>

#include <csignal>
#include <optional>
#include <thread>

#include "engine/store/files.h"
#include "gtest/gtest.h"
#include "scratch_folder.h"
#include "server/local_server.h"

extern char** environ;

namespace {

class RunningGame {
 public:
  RunningGame(const std::filesystem::path& home, const std::filesystem::path& settings, std::string script)
      : log_(home / "log") {
    std::filesystem::create_directories(home);
    engine::WriteFile(home / "script", script);
    const std::string data = home / "data", lines = home / "script", content = settings;
    const char* const words[] = {QUORVEL_PROGRAM, "--headless", "--script",      lines.c_str(), "--data",
                                 data.c_str(),    "--content",  content.c_str(), nullptr};
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (int each : {1, 2})
      posix_spawn_file_actions_addopen(&files, each, log_.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
    if (posix_spawn(&process_, QUORVEL_PROGRAM, &files, nullptr, const_cast<char**>(words), environ) != 0)
      process_ = 0;
    posix_spawn_file_actions_destroy(&files);
  }
  ~RunningGame() {
    if (process_ > 0) Kill();
  }
  void Kill() {
    kill(process_, SIGKILL);
    End();
  }
  // Whether all of its script could be played; otherwise the last lines of the log tell why not.
  testing::AssertionResult EndsWell() {
    if (End() == 0) return testing::AssertionSuccess();
    const std::string log = engine::ReadFile(log_).value_or("");
    return testing::AssertionFailure() << log.substr(log.size() - std::min<std::size_t>(log.size(), 1500));
  }

 private:
  int End() {
    int how = -1;
    if (process_ > 0) waitpid(std::exchange(process_, 0), &how, 0);
    return how;
  }
  const std::filesystem::path log_;
  pid_t process_ = 0;
};

class TwoGames : public testing::Test {
 protected:
  void SetUp() override {
    if (!std::filesystem::exists("build/content/maps"))
      GTEST_SKIP() << "no songs here: build the content first";
    StartServers();
  }
  void StartServers() {
    const int port = servers ? std::stoi(servers->Url().substr(servers->Url().rfind(':') + 1)) : 0;
    servers.reset();
    servers.emplace(
        backend::LocalServer::Options{.content = home / "none", .data = home / "servers", .port = port});
  }
  // From the lobby into the song that they have agreed on, until each sees how one of them sings.
  std::unique_ptr<RunningGame> Begin(const std::string& name, const std::string& then) {
    const std::string sings = home / name / "sings";
    const std::string script =
        "real-time\nscene Battle\nuntil \"Quick match\" 30\nwait 0.5\ntap Quick\n"
        "until \"Your name\" 3\ntype " +
        name +
        " singer\ntap Save\n"
        "until \"Accuracy:\" 60\n" +
        std::string(name == "good" ? "autoplay\n" : "") + "until \"Accuracy: 0.00%\" 60\ndump " + sings +
        "\n" + then;
    return std::make_unique<RunningGame>(home / name, servers->SettingsFolder(), script);
  }
  void WaitUntilBothSing() const {
    const auto sings = [&](const char* name) { return std::filesystem::exists(home / name / "sings"); };
    for (int i = 0; i < 600 && !(sings("good") && sings("bad")); ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
  }

  ScratchFolder home;
  std::optional<backend::LocalServer> servers;
  const std::string toTheEnd = "wait 2\nseek 1000\n";
  const std::string wins = toTheEnd + "until \"You win!\" 30\nuntil \"Back to the lobby\" 20";
  const std::string loses = toTheEnd + "until \"You lose!\" 30\nuntil \"Back to the lobby\" 20";
};

}  // namespace

TEST_F(TwoGames, AgreeOnWhoHasWon) {
  auto good = Begin("good", wins), bad = Begin("bad", loses);
  EXPECT_TRUE(good->EndsWell());
  EXPECT_TRUE(bad->EndsWell());
}

TEST_F(TwoGames, AgreeAlsoWhenEachAnswerTakesFiveSeconds) {
  servers->faults.Set("/matches", backend::Fault::slow, "5");
  auto good = Begin("good", wins), bad = Begin("bad", loses);
  EXPECT_TRUE(good->EndsWell());
  EXPECT_TRUE(bad->EndsWell());
}

TEST_F(TwoGames, SingOnWhileTheServersStartAnew) {
  auto good = Begin("good", wins), bad = Begin("bad", loses);
  WaitUntilBothSing();
  StartServers();
  EXPECT_TRUE(good->EndsWell());
  EXPECT_TRUE(bad->EndsWell());
}

TEST_F(TwoGames, LetNobodyWaitForOneThatWasKilled) {
  auto good = Begin("good", "until \"Your opponent has left\" 25\nkey 27\nuntil \"Quick match\" 20"),
       bad = Begin("bad", "wait 60");
  WaitUntilBothSing();
  bad->Kill();
  EXPECT_TRUE(good->EndsWell());
}
