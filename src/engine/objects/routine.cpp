#include "routine.h"

#include <stdexcept>

namespace engine {

Routine::~Routine() {
  if (!handle_) return;
  handle_.promise().owned = {};  // nested routines clean up first
  handle_.destroy();
}

const Wait& Routine::CurrentWait() const {
  Handle at = handle_;
  while (at.promise().child) at = at.promise().child;
  return at.promise().wait;
}

bool Routine::Step() {
  if (!handle_ || handle_.done()) return false;
  for (int turns = 0; turns < 1'000'000; ++turns) {
    Handle outer, inner = handle_;  // the innermost routine, and the one that awaits it
    while (inner.promise().child) outer = std::exchange(inner, inner.promise().child);
    auto& now = inner.promise();

    bool gone = now.hasSelf && !now.self;  // its object was destroyed while it waited
    if (!gone) inner.resume();

    if (gone || inner.done()) {
      auto error = std::exchange(now.error, nullptr);
      if (outer)
        outer.promise().LeaveChild(true, error);  // the outer routine goes on in the same step
      else if (error)
        std::rethrow_exception(error);
      else
        return false;
    } else if (now.entered) {
      continue;  // it awaits a nested routine, whose first step is due
    } else if (now.wait.kind == Wait::Item && outer && outer.promise().drivesItems) {
      outer.promise().LeaveChild(false, nullptr);  // hands the item to its driver
    } else {
      return true;  // a wait, or an item that nobody drives
    }
  }
  throw std::runtime_error("routine runs without ever waiting");
}

}  // namespace engine
