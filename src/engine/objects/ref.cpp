#include "ref.h"

#include <stdexcept>
#include <string>
#include <vector>

namespace engine {

namespace {
std::vector<std::uint32_t>& Store() {
  static std::vector<std::uint32_t> store{0};
  return store;
}
std::vector<std::uint32_t>& Free() {
  static std::vector<std::uint32_t> free;
  return free;
}
}  // namespace

std::uint32_t Slots::first_ = 0;
std::uint32_t* Slots::generations_ =
    &first_;  // constant-initialised: an empty static Ref can be tested at any time

std::uint32_t Slots::Take() {
  auto& free = Free();
  if (!free.empty()) {
    std::uint32_t slot = free.back();
    free.pop_back();
    return slot;
  }
  auto& store = Store();
  store.push_back(1);
  generations_ = store.data();
  return std::uint32_t(store.size() - 1);
}

void Slots::Release(std::uint32_t slot) {
  if (++generations_[slot] != 0) Free().push_back(slot);  // a worn-out row is retired
}

void ThrowNone(std::string_view signature) {  // "... [with T = Button]" -> "Button"
  auto from = signature.rfind("T = ") + 4;
  auto to = signature.find_first_of(";]", from);
  throw std::runtime_error("none reference to " + std::string(signature.substr(from, to - from)));
}

}  // namespace engine
