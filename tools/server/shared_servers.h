// Servers that come and go with the games of this machine: the first game starts them, the next ones find
// them, and they end after the last. Each game holds a lock as long as it runs (./play --servers).
#pragma once
#include "local_server.h"

namespace backend {

class SharedServers {
 public:
  // Starts them, unless somebody answers where they were last. Throws when that is impossible.
  explicit SharedServers(LocalServer::Options options);
  void WaitForLastGame();

  const std::string& Url() const { return url_; }

 private:
  const std::filesystem::path data_;
  std::string url_;
  std::optional<LocalServer> server_;  // none: others have started them
};

}  // namespace backend
