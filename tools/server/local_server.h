// All servers of the game as one, on this machine: hands out files, and what goes wrong can be chosen.
#pragma once
#include <filesystem>

#include "faults.h"
#include "listener.h"

namespace backend {

class LocalServer {
 public:
  struct Options {
    std::filesystem::path content;  // its files are handed out under their paths
    int port = 0;                   // 0: any that is free
  };
  explicit LocalServer(Options options);

  const std::string& Url() const { return listener_.url; }
  std::vector<Request> Asked() const { return listener_.Asked(); }

  Faults faults;

 private:
  Reply Answer(const Request& request);
  Reply File(const Request& request) const;

  const Options options_;
  Listener listener_;
};

}  // namespace backend
