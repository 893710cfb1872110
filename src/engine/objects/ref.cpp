#include "ref.h"

#include <stdexcept>
#include <string>
#include <vector>

namespace engine {

namespace {

// Both live until the program ends, whatever is destroyed before.
std::vector<std::uint32_t>& Generations() {
  static auto& generations = *new std::vector<std::uint32_t>{0};
  return generations;
}
std::vector<std::uint32_t>& FreeSlots() {
  static auto& free = *new std::vector<std::uint32_t>;
  return free;
}

}  // namespace

// Set before any code runs, so that an empty static Ref can be tested at any time.
std::uint32_t Slots::first_ = 0;
std::uint32_t* Slots::generations_ = &first_;

std::uint32_t Slots::Take() {
  auto& free = FreeSlots();
  if (!free.empty()) {
    std::uint32_t slot = free.back();
    free.pop_back();
    return slot;
  }
  auto& generations = Generations();
  generations.push_back(1);
  generations_ = generations.data();
  return std::uint32_t(generations.size() - 1);
}

void Slots::Release(std::uint32_t slot) {
  bool wornOut = ++generations_[slot] == 0;  // used again it could match a very old reference
  if (!wornOut) FreeSlots().push_back(slot);
}

void ThrowNone(std::string_view signature) {  // "... [T = engine::Button]"
  std::string_view name = signature.substr(signature.rfind("T = ") + 4);
  name = name.substr(0, name.find_first_of(";]"));
  if (auto colons = name.rfind("::"); colons != name.npos) name.remove_prefix(colons + 2);
  throw std::runtime_error("none reference to " + std::string(name));
}

}  // namespace engine
