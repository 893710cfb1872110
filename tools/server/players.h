// Who speaks. Everybody sees the ids of players on boards and in battles, so each of them has a secret, too.
// The first one that comes with an id is theirs. Of secrets only salted hashes are held, and not even these
// are kept: servers that start anew learn them again.
#pragma once
#include <map>
#include <string>

namespace backend {

class Players {
 public:
  bool Is(const std::string& id, const std::string& secret);

 private:
  std::map<std::string, std::string> hashes_;  // each with its salt
};

}  // namespace backend
