// All servers of the game as one, on this machine. What goes wrong can be chosen.
#pragma once
#include "faults.h"
#include "functions.h"
#include "listener.h"

namespace backend {

class LocalServer {
 public:
  struct Options {
    std::filesystem::path content;  // its files are handed out under their paths
    std::filesystem::path data;     // what the functions remember; empty: there are none
    int port = 0;                   // 0: any that is free
  };
  explicit LocalServer(Options options);

  const std::string& Url() const { return listener_.url; }
  std::vector<Request> Asked() const { return listener_.Asked(); }
  // For a game that is to ask these servers: --content SettingsFolder()
  std::filesystem::path SettingsFolder() const { return options_.data / "settings"; }

  Faults faults;
  Clock clock;

 private:
  Reply Answer(const Request& request) const;

  const Options options_;
  Settings settings_;
  const Content content_;
  const Functions functions_;
  Listener listener_;
};

}  // namespace backend
