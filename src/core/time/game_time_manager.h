// The game's clock. A server sets it, and from then on it goes by itself: whatever the player sets the
// device's clock to, nothing opens, ends or refills by that.
#pragma once
#include "core/date_time.h"
#include "core/singleton.h"

namespace quorvel {

class GameTimeManager : public Singleton<GameTimeManager> {
 public:
  Event<DateTime> OnTimeSynchronized;

  void Initialize(DateTime serverTime);
  void SynchronizeTime(DateTime serverTime);
  bool SynchronizeTime(const std::string& utcTime);  // as servers write it; false: that is no time
  void RequestTimeSync(std::function<void(bool isDone)> callback = {});
  bool IsInitialized() const { return initialized; }
  DateTime GetCurrentTime() const;  // before that the device's

 private:
  void Frame() override;  // asks the server once in a while
  void AppHidden(bool hidden) override;
  void SetTo(DateTime time);

  float _syncInterval = 3600;  // seconds

  DateTime serverTime;  // when it was set
  double anchorRealtime = 0, lastSyncRealtime = 0;
  bool initialized = false;
  mutable bool isToldOfFallback_ = false;  // a menu asks many times

  FIELDS(GameTimeManager, Component, _syncInterval)
};

}  // namespace quorvel
