// Turns what happens in songs into achievements. It comes with the first song and stays from then on, so that
// nothing is missed, whatever scene follows. What was achieved is booked in the frame in which it is told,
// which is that of the song's own coins.
#pragma once
#include "achievements/achievement.h"
#include "achievements/game_activity_center.h"
#include "core/asks.h"
#include "economy/reward_system.h"

namespace quorvel {

class AchievementEventHandler : public Component, public IGameActivityHandler {
 public:
  // Those that were collected now, and what they have given: both are the player's already.
  static inline Asks<Routine(Achievements, ReceivedRewards)> Told{"AchievementEventHandler::Told"};

  ActivityTypes Accepted() const override {
    return {typeid(FinishedSongActivity), typeid(FailedSongActivity), typeid(ActionEventActivity)};
  }
  void Handle(const GameActivity& activity) override;

 private:
  void Created() override;
  void Started() override { GameActivityCenter::Instance().Register(*this); }

  static inline Ref<AchievementEventHandler> first_;
  std::shared_ptr<AchievementCollection> achievementCollection;

  FIELDS(AchievementEventHandler, Component, achievementCollection)
};

}  // namespace quorvel
