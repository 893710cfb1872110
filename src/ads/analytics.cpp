#include "ads/analytics.h"

#include "core/feature_storages.h"

namespace quorvel {

static const auto achievements = AchievementStorage::Collected.Answer([](Id achievement) {
  Analytics::SendDesignEvent("ICustomGameEvent:OnCollectedAchievement:" + achievement, 1);
});

}  // namespace quorvel
