// Whoever has ads. The game's own is a short break (ui/popups/ad_card.h); one that asks the internet can take
// its place.
#pragma once
#include <functional>
#include <memory>

#include "core/values/kept_values.h"

namespace quorvel {

ENUM(AdKind, rewardedVideo, rewardedInterstitial)

// One that is loaded. It can be shown once.
class Ad {
 public:
  struct Listener {
    std::function<void()> onRewarded;            // at the latest in the frame in which it goes, or never
    std::function<void()> onClosed, onNotShown;  // one of them, when the screen is free again
  };
  virtual ~Ad() = default;
  virtual bool CanShow() const = 0;
  virtual void Show(Listener listener) = 0;
};

// It may answer at once or later, on the main thread.
class AdService {
 public:
  using OnLoaded = std::function<void(std::shared_ptr<Ad> ad, Id error)>;

  virtual ~AdService() = default;
  virtual void Start(Id appKey, std::function<void()> onReady) = 0;
  virtual void Load(AdKind kind, Id unit, OnLoaded onLoaded) = 0;
  virtual void SetVolume(float volume) = 0;  // from 0 to 1
  virtual void AppPaused(bool) {}            // for one that keeps its ads fresh by itself
};

}  // namespace quorvel
