#include "routine.h"

#include <stdexcept>

namespace engine {

Routine::~Routine() {
  if (!promise_) return;
  promise_->owned = {};  // nested routines clean up first
  promise_->handle.destroy();
}

const Wait& Routine::CurrentWait() const {
  const Promise* innermost = promise_;
  while (innermost->nested) innermost = innermost->nested;
  return innermost->wait;
}

const std::any* Routine::LastItem() const {
  return promise_ && (promise_->itemIsCurrent || Ended()) ? &promise_->item : nullptr;
}

bool Routine::Step() {
  if (Ended()) return false;
  constexpr int endless = 1'000'000;
  for (int turns = 0; turns < endless; ++turns) {
    Promise *outer = nullptr, *now = promise_;  // the innermost routine, and the one that awaits it
    while (now->nested) outer = std::exchange(now, now->nested);

    bool gone = now->hasSelf && !now->self;  // its object was destroyed while it waited
    if (!gone) now->handle.resume();

    if (gone || now->handle.done()) {
      auto error = std::exchange(now->error, nullptr);
      if (outer)
        outer->LeaveNested(true, error);  // the outer routine goes on in the same step
      else if (error)
        std::rethrow_exception(error);
      else
        return false;
    } else if (now->entered) {
      continue;  // it awaits a nested routine, whose first step is due
    } else if (now->wait.kind == Wait::Item && outer && outer->drivesItems) {
      outer->LeaveNested(false, nullptr);  // hands the item to its driver
    } else {
      return true;  // a wait, or an item that nobody drives
    }
  }
  throw std::runtime_error("routine runs without ever waiting");
}

Routine::Promise::Nested Routine::Promise::Enter(Routine& routine, bool stopAtItems) {
  nested = routine.promise_;
  nestedEnded = routine.Ended();
  if (nestedEnded) nested = nullptr;
  drivesItems = stopAtItems;
  itemIsCurrent = false;
  entered = true;
  return {this};
}

void Routine::Promise::LeaveNested(bool ended, std::exception_ptr itsError) {
  nested = nullptr;
  nestedEnded = ended;
  nestedError = itsError;
}

bool Routine::Promise::ResumeFromNested() {
  if (!nestedEnded) return true;
  owned = {};
  if (nestedError) std::rethrow_exception(std::exchange(nestedError, nullptr));
  return false;
}

}  // namespace engine
