// Lanes by number: 0 to 3 are left, down, up and right.
#pragma once

namespace quorvel {

struct Lanes {
  static constexpr int count = 4;
  static int Of(int noteId) { return noteId < 0 ? 0 : noteId % count; }
};

}  // namespace quorvel
