// The place for ads while the game opens, or the player comes back to it. None ever shows there, so whoever
// asks goes on at once.
#pragma once
#include "core/singleton.h"

namespace quorvel {

class AppOpenAdsManager : public Singleton<AppOpenAdsManager> {
 public:
  void AppOpen_LoadAds(const std::function<void()>& onLoaded);
  void AppOpen_ShowAdIfAvailable(bool) {}

 private:
  void AppPaused(bool paused) override;

  FIELDS(AppOpenAdsManager, Component)
};

}  // namespace quorvel
