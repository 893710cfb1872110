#include "room.h"

#include <fmt/format.h>

#include <atomic>
#include <utility>

namespace engine {

static std::atomic<std::size_t> takenByAll = 0;

Room Room::ForStrangers() {
  Room room;
  room.isCounted_ = true;
  return room;
}

Room::Room(Room&& other) noexcept : isCounted_(other.isCounted_), taken_(std::exchange(other.taken_, 0)) {}

Room& Room::operator=(Room&& other) noexcept {
  std::swap(isCounted_, other.isCounted_);
  std::swap(taken_, other.taken_);
  return *this;
}

static double InMegabytes(double bytes) { return bytes / (1 << 20); }

void Room::Take(std::uint64_t count, std::uint64_t bytes) {
  if (!isCounted_ || bytes == 0) return;
  std::size_t taken = takenByAll;
  do
    if (count > (budget - taken) / bytes)
      throw NoRoom(fmt::format(
          "there is no room to unpack it: {:.1f} MB more, with {:.1f} of {:.0f} MB in use",
          InMegabytes(double(count) * double(bytes)), InMegabytes(double(taken)), InMegabytes(budget)));
  while (!takenByAll.compare_exchange_weak(taken, taken + count * bytes));
  taken_ += count * bytes;
}

void Room::Keep(std::uint64_t bytes) {
  if (bytes < taken_) takenByAll -= std::exchange(taken_, bytes) - bytes;
}

}  // namespace engine
