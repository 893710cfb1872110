#include "players.h"

#include <crypt.h>

#include <algorithm>
#include <stdexcept>

namespace backend {

// A new salt, and how to hash with it. Secrets are long and random, so nobody finds one by trying: the least
// work is enough, and each request does it.
static std::string NewSalt() {
  char salt[CRYPT_GENSALT_OUTPUT_SIZE];
  constexpr unsigned long leastRounds = 1000;
  if (!crypt_gensalt_rn("$5$", leastRounds, nullptr, 0, salt, sizeof salt))
    throw std::runtime_error("there is no chance to make a salt of");
  return salt;
}

// A hash begins with its salt, so that it says how to make another one to compare.
static std::string Hash(const std::string& secret, const std::string& salt) {
  crypt_data work{};
  const char* hash = crypt_rn(secret.c_str(), salt.c_str(), &work, sizeof work);
  if (!hash) throw std::runtime_error("a secret cannot be hashed");
  return hash;
}

// Takes as long wherever they differ, and tells nobody how much of a guess was right.
static bool AreSame(const std::string& one, const std::string& other) {
  if (one.size() != other.size()) return false;
  unsigned difference = 0;
  for (std::size_t i = 0; i < one.size(); ++i) difference |= unsigned(one[i] ^ other[i]);
  return difference == 0;
}

bool Players::Is(const std::string& id, const std::string& secret) {
  constexpr std::size_t most = 100'000, longest = 100;
  if (id.empty() || secret.empty() || std::max(id.size(), secret.size()) > longest) return false;
  const auto known = hashes_.find(id);
  if (known != hashes_.end()) return AreSame(Hash(secret, known->second), known->second);
  return hashes_.size() < most && hashes_.emplace(id, Hash(secret, NewSalt())).second;
}

}  // namespace backend
