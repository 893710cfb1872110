// The game's servers on this machine, for whoever wants to play against them.
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "local_server.h"

namespace {

constexpr const char* usage =
    "quorvel-server [--port NUMBER] [--content FOLDER] [--data FOLDER]\n"
    "  --port      4711, where nothing else is said\n"
    "  --content   what is handed out: build/content/server\n"
    "  --data      what the servers remember: build/server\n";

backend::LocalServer::Options Read(int count, char** arguments) {
  backend::LocalServer::Options options{
      .content = "build/content/server", .data = "build/server", .port = 4711};
  for (int i = 1; i < count; i += 2) {
    const std::string name = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
    if (name == "--port" && std::atoi(value.c_str()) > 0)
      options.port = std::atoi(value.c_str());
    else if (name == "--content" && !value.empty())
      options.content = value;
    else if (name == "--data" && !value.empty())
      options.data = value;
    else
      throw std::runtime_error(usage);
  }
  return options;
}

}  // namespace

int main(int count, char** arguments) try {
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // in all threads: the last line waits for them

  backend::LocalServer server(Read(count, arguments));
  std::printf(
      "The servers answer at %s\n  ./play --content %s     plays against them\n  %s/faults     what shall go "
      "wrong?\n",
      server.Url().c_str(), server.SettingsFolder().c_str(), server.Url().c_str());
  std::fflush(stdout);
  int signal;
  sigwait(&ends, &signal);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
