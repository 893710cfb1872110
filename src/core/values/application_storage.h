// Where every feature finds the section that keeps its progress.
#pragma once
#include "core/values/feature_storages.h"
#include "core/values/local_file_system.h"
#include "core/values/main_storage.h"

namespace quorvel {

class AdsBannerStorage;
class RecentCloudResourceCache;

class ApplicationStorage {
 public:
  static LoginRewardStorage& GetLoginRewardStorage() { return The<LoginRewardStorage>(); }
  static ChallengeStorage& GetChallengeStorage() { return The<ChallengeStorage>(); }
  static AchievementStorage& GetAchievementStorage() { return The<AchievementStorage>(); }
  static MainStorage& GetMainStorage() { return The<MainStorage>(); }
  static CachedAssetStorage& GetCachedAssetStorage() { return The<CachedAssetStorage>(); }
  static GameIntroWatchedStore& GetGameIntroStorage() { return The<GameIntroWatchedStore>(); }
  static HardModeStorage& GetHardModeStorage() { return The<HardModeStorage>(); }

  static LocalFileSystem& GetLocalFileSystem() { return The<LocalFileSystem>(); }

  // Two that higher floors bring along: each says here how to reach its own.
  static inline AdsBannerStorage& (*GetAdsBannerStorage)() = nullptr;
  static inline RecentCloudResourceCache& (*GetRecentResourceTracker)() = nullptr;

 private:
  template <class Section>
  static Section& The() {
    static Section section;
    return section;
  }
};

}  // namespace quorvel
