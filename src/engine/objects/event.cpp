#include "event.h"

#include <stdexcept>

#include "log.h"
#include "object.h"

namespace engine {

void CopyEvent(void* to, const void* from) { CopyAs<EventBase>(to, from); }

namespace {

// Calls that a template binds cause others. In a circle they would never end, and where each causes two there
// are soon more than anyone can wait for. So what one event causes has a limit; after it nothing more is
// called until that event is over.
constexpr int deepest = 100, most = 10'000;
int depth = 0, left = 0;
struct Nesting {
  Nesting() {
    if (++depth == 1) left = most;
  }
  ~Nesting() { --depth; }
};
void CountCall() {
  if (depth <= deepest && --left > 0) return;
  left = 0;
  throw std::runtime_error("this call leads back to itself without end");
}

}  // namespace

void EventBase::CallBound(const Argument& told) const {
  auto calls = boundOn ? bound.Now() : nullptr;
  if (!calls) return;
  Nesting nesting;
  for (auto& call : *calls) {
    if (left == 0) return;
    Entity* target = call.target.Get();
    if (!target) continue;
    try {
      CountCall();
      bool given = !std::holds_alternative<std::monostate>(call.argument);
      call.operation->call(*target, given ? call.argument : told);
    } catch (...) {
      LogFailure(target, call.operation->name);
    }
  }
}

static std::string Reason() {
  try {
    throw;
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return "unknown error";
  }
}

void LogFailure(const Entity* who, std::string_view where) {
  std::string place;
  if (auto* component = dynamic_cast<const Component*>(who))
    place = component->Owner().Path() + " " + ClassName(typeid(*component)) + ".";
  else if (auto* object = dynamic_cast<const Object*>(who))
    place = object->Path() + " ";
  LogError(place + std::string(where) + ": " + Reason());
}

}  // namespace engine
