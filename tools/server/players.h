// Who speaks. Everybody sees the ids of players on boards and in battles, so each of them has a secret, too.
// The first one that comes with an id is theirs. Nothing is kept: servers that start anew learn them again.
#pragma once
#include <algorithm>
#include <map>
#include <string>

namespace backend {

class Players {
 public:
  bool Is(const std::string& id, const std::string& secret) {
    constexpr std::size_t most = 100'000, longest = 100;
    if (id.empty() || secret.empty() || std::max(id.size(), secret.size()) > longest) return false;
    const auto known = secrets_.find(id);
    if (known != secrets_.end()) return known->second == secret;
    return secrets_.size() < most && secrets_.emplace(id, secret).second;
  }

 private:
  std::map<std::string, std::string> secrets_;
};

}  // namespace backend
