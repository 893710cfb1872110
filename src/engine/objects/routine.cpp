#include "routine.h"

#include <stdexcept>

namespace engine {

Routine::~Routine() {
  if (!handle_) return;
  handle_.promise().owned = {};  // nested routines clean up first
  handle_.destroy();
}

const Wait& Routine::CurrentWait() const {
  Handle innermost = handle_;
  while (innermost.promise().nested) innermost = innermost.promise().nested;
  return innermost.promise().wait;
}

const std::any* Routine::LastItem() const {
  if (!handle_) return nullptr;
  auto& promise = handle_.promise();
  return promise.itemIsCurrent || handle_.done() ? &promise.item : nullptr;
}

bool Routine::Step() {
  if (Ended()) return false;
  constexpr int endless = 1'000'000;
  for (int turns = 0; turns < endless; ++turns) {
    Handle outer, inner = handle_;  // the innermost routine, and the one that awaits it
    while (inner.promise().nested) outer = std::exchange(inner, inner.promise().nested);
    auto& now = inner.promise();

    bool gone = now.hasSelf && !now.self;  // its object was destroyed while it waited
    if (!gone) inner.resume();

    if (gone || inner.done()) {
      auto error = std::exchange(now.error, nullptr);
      if (outer)
        outer.promise().LeaveNested(true, error);  // the outer routine goes on in the same step
      else if (error)
        std::rethrow_exception(error);
      else
        return false;
    } else if (now.entered) {
      continue;  // it awaits a nested routine, whose first step is due
    } else if (now.wait.kind == Wait::Item && outer && outer.promise().drivesItems) {
      outer.promise().LeaveNested(false, nullptr);  // hands the item to its driver
    } else {
      return true;  // a wait, or an item that nobody drives
    }
  }
  throw std::runtime_error("routine runs without ever waiting");
}

Routine::promise_type::Nested Routine::promise_type::Enter(Routine& routine, bool stopAtItems) {
  nested = routine.handle_;
  nestedEnded = routine.Ended();
  if (nestedEnded) nested = {};
  drivesItems = stopAtItems;
  itemIsCurrent = false;
  entered = true;
  return {this};
}

void Routine::promise_type::LeaveNested(bool ended, std::exception_ptr itsError) {
  nested = {};
  nestedEnded = ended;
  nestedError = itsError;
}

bool Routine::promise_type::ResumeFromNested() {
  if (!nestedEnded) return true;
  owned = {};
  if (nestedError) std::rethrow_exception(std::exchange(nestedError, nullptr));
  return false;
}

}  // namespace engine
