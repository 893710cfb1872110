// Room in memory for what a file unpacks to. A few bytes may name gigabytes, so whoever makes room for as
// much as a file says asks here first.
#pragma once
#include <cstdint>
#include <stdexcept>

namespace engine {

struct NoRoom : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// All that strangers have made shares one budget: the sounds, films, pictures and texts of their songs, and
// of the singers and looks with them. What the game itself brings along has no end.
class Room {
 public:
  static constexpr std::size_t budget = 768 << 20;  // several times what the largest song needs

  Room() = default;  // for the game's own
  static Room ForStrangers();
  ~Room() { Keep(0); }
  Room(Room&& other) noexcept;
  Room& operator=(Room&& other) noexcept;

  // More of it, for so many things of so many bytes. Throws NoRoom when there is not so much left.
  void Take(std::uint64_t count, std::uint64_t bytes = 1);
  void Keep(std::uint64_t bytes);  // and gives back what it took beyond them. When this goes, all of it

 private:
  bool isCounted_ = false;
  std::size_t taken_ = 0;
};

}  // namespace engine
