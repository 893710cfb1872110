/*
 * Passes activities that count to the achievement collection, pays the rewards of whatever that
 * completed, and then runs Told with both.
 */
#include "achievements/achievement_event_handler.h"

#include <algorithm>

#include "core/values/game_config.h"

namespace quorvel {

REGISTER(AchievementEventHandler)

// Each song brings one along.
void AchievementEventHandler::Created() {
  if (first_) return Owner().Destroy();
  first_ = this;
  Scenes::Keep(Owner());
}

static ReceivedRewards Pay(const Achievements& achievements) {
  ReceivedRewards received;
  // Switched off, completed achievements are still told, only with an empty list of rewards.
  if (GameConfig.IS_REWARD_ACHIEVEMENT_ENABLED < 1) return received;
  for (auto& achievement : achievements)
    for (auto& reward : RewardSystem::HandleReceivedRewards(achievement->rewards)) {
      received.push_back(reward);
      received.back().earnedBy = {achievement->Title()};
    }
  return received;
}

void AchievementEventHandler::Handle(const GameActivity& activity) {
  if (!activity.Counts() || !achievementCollection) return;
  const Achievements completed = achievementCollection->CheckActivity(activity);
  // Pay runs while the arguments of Told are made, so rewards are handled before anybody hears of
  // them.
  if (!completed.empty()) Run(Told(completed, Pay(completed)));
}

}  // namespace quorvel
