#include "event.h"

#include "log.h"
#include "object.h"

namespace engine {

void CopyEvent(void* to, const void* from) { CopyAs<EventBase>(to, from); }

void EventBase::CallBound() const {
  if (!boundOn) return;
  auto calls = bound.Now();
  if (!calls) return;
  for (auto& call : *calls) {
    Entity* target = call.target.Get();
    if (!target) continue;
    try {
      call.operation->call(*target, call.argument);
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
