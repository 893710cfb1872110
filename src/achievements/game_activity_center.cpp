#include "achievements/game_activity_center.h"

#include <algorithm>

#include "engine/objects/event.h"

namespace quorvel {

REGISTER(GameActivityCenter)

void GameActivityCenter::PushActivity(std::shared_ptr<const GameActivity> activity) {
  if (!std::ranges::count(pendingActivities, activity->Id, [](auto& pending) { return pending->Id; }))
    pendingActivities.push_back(std::move(activity));
}

void GameActivityCenter::Register(Ref<IGameActivityHandler> handler) {
  if (!std::ranges::count(handlers, handler)) handlers.push_back(handler);
}

void GameActivityCenter::DeliverActivities() {
  std::erase_if(handlers, [](auto& handler) { return !handler; });
  if (handlers.empty()) return;
  // What handlers push meanwhile comes behind these, and its turn is the next frame.
  for (auto& activity : std::vector(pendingActivities))
    if (Deliver(*activity) || activity->DropWhenUnhandled()) std::erase(pendingActivities, activity);
}

// Who is told is settled before the first one hears of it.
bool GameActivityCenter::Deliver(const GameActivity& activity) {
  auto listeners = handlers;
  std::erase_if(listeners, [&](auto& handler) {
    return !handler || !std::ranges::count(handler->Accepted(), std::type_index(typeid(activity)));
  });
  for (auto& handler : listeners) {
    if (!handler) continue;  // one before it has destroyed it
    try {
      handler->Handle(activity);
    } catch (...) {
      LogFailure(dynamic_cast<const Entity*>(handler.Get()), "Handle");
    }
  }
  return !listeners.empty();
}

}  // namespace quorvel
