#include "core/unique_id.h"

#include <fmt/format.h>

#include <random>

namespace quorvel {

std::string NewUniqueId() {
  std::random_device chance;
  auto bits = [&](unsigned count) { return unsigned(chance()) >> (32 - count); };
  // The 4 and the 8 to b say by rule that the rest is random.
  return fmt::format("{:08x}-{:04x}-4{:03x}-{:04x}-{:04x}{:08x}", bits(32), bits(16), bits(12),
                     0x8000 | bits(14), bits(16), bits(32));
}

}  // namespace quorvel
