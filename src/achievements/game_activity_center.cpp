#include "achievements/game_activity_center.h"

#include <algorithm>

namespace quorvel {

REGISTER(GameActivityCenter)

void GameActivityCenter::PushActivity(std::shared_ptr<GameActivity> activity) {
  const bool isKnown =
      std::ranges::any_of(pendingActivities, [&](auto& it) { return it->Id == activity->Id; });
  if (!isKnown) pendingActivities.push_back(std::move(activity));
}

}  // namespace quorvel
