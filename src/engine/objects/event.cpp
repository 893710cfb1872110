#include "event.h"

#include <stdexcept>

#include "log.h"
#include "object.h"

namespace engine {

void CopyEvent(void* to, const void* from) { CopyAs<EventBase>(to, from); }

namespace {

// Calls that a template binds in a circle would never end. This unwinds them all, back to the first.
struct Endless : std::runtime_error {
  Endless() : runtime_error("this call leads back to itself without end") {}
};

int depth = 0;  // of bound calls that cause others
struct Nesting {
  Nesting() { ++depth; }
  ~Nesting() { --depth; }
};

}  // namespace

void EventBase::CallBound(const Argument& told) const {
  auto calls = boundOn ? bound.Now() : nullptr;
  if (!calls) return;
  Nesting nesting;
  constexpr int deepest = 100;
  if (depth > deepest) throw Endless();
  for (auto& call : *calls) {
    Entity* target = call.target.Get();
    if (!target) continue;
    try {
      bool given = !std::holds_alternative<std::monostate>(call.argument);
      call.operation->call(*target, given ? call.argument : told);
    } catch (const Endless&) {
      if (depth > 1) throw;
      LogFailure(target, call.operation->name);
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
