// The game's servers on this machine, for whoever wants to play against them.
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "shared_servers.h"

namespace {

constexpr const char* usage =
    "quorvel-server [--port NUMBER] [--content FOLDER] [--data FOLDER] [--with-games]\n"
    "  --port        4711, where nothing else is said\n"
    "  --content     what is handed out: build/content/server\n"
    "  --data        what the servers remember: build/server\n"
    "  --with-games  ends with the last game that locks the file \"games\" of that folder\n";

struct Wishes {
  backend::LocalServer::Options options{
      .content = "build/content/server", .data = "build/server", .port = 4711};
  bool withGames = false;
};

Wishes Read(int count, char** arguments) {
  Wishes wishes;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (name == "--with-games") {
      wishes.withGames = true;
      continue;
    }
    const std::string value = ++i < count ? arguments[i] : "";
    if (name == "--port" && std::atoi(value.c_str()) > 0)
      wishes.options.port = std::atoi(value.c_str());
    else if (name == "--content" && !value.empty())
      wishes.options.content = value;
    else if (name == "--data" && !value.empty())
      wishes.options.data = value;
    else
      throw std::runtime_error(usage);
  }
  return wishes;
}

void Tell(const std::string& url, const std::string& settings) {
  std::printf(
      "The servers answer at %s\n  ./play --content %s     plays against them\n  %s/faults     what shall go "
      "wrong?\n",
      url.c_str(), settings.c_str(), url.c_str());
  std::fflush(stdout);
}

}  // namespace

int main(int count, char** arguments) try {
  const Wishes wishes = Read(count, arguments);
  const std::string settings = wishes.options.data / "settings";
  if (wishes.withGames) {
    backend::SharedServers servers(wishes.options);
    Tell(servers.Url(), settings);
    servers.WaitForLastGame();
    return 0;
  }
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // in all threads: the last line waits for them

  backend::LocalServer server(wishes.options);
  Tell(server.Url(), settings);
  int signal;
  sigwait(&ends, &signal);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
