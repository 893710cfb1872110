// Where a result leads, and what that costs. All of it follows from the columns of core/modes.h.
#pragma once
#include "catalogue/outcome.h"

namespace quorvel {

struct WayOn {
  bool isThere = false;
  Play play{};            // without a song: whatever comes after the last one
  bool hasPrice = false;  // as long as the song is closed

  bool IsClosed() const;
};

struct WaysOn {
  explicit WaysOn(const PlayOutcome& sung);

  bool home, practice;
  WayOn again, next;
};

}  // namespace quorvel
