// The screen "event-prize": what the player has won in an event that is over. It opens by itself in the next
// menu, one for each event, and stays until the prize is claimed.
//
//   EventDistrubuteRewardController::CheckAndDistributeAllClosedEventRewards();
//   Screens::Open("event-prize", "lamps-of-winter 3 1200");  // as if one had won this: the rank, the points
#pragma once
#include "economy/event_prizes.h"
#include "engine/motion/particles.h"
#include "online/features/player_frame_border_ui.h"
#include "ui/scenes/screens.h"

namespace engine {
class Label;
}

namespace quorvel {

class EventDistrubuteRewardController : public Page {
 public:
  // Asks the boards of all events that have ended. Whoever comes to a menu does so, and an event as it ends.
  static void CheckAndDistributeAllClosedEventRewards();

  void Show(const std::string& prize) override;
  void OnClickClaimReward();

 private:
  PendingEventReward current;

  Ref<Label> eventNameText, rankText, infoText, claimText;
  Ref<Image> avatar;
  Ref<PlayerFrameBorderUI> playerFrameBorderUI;
  Ref<Object> rewardItemPrefab, rewardListParent;
  Ref<Particles> confetti;

  FIELDS(EventDistrubuteRewardController, Page, eventNameText, rankText, infoText, claimText, avatar,
         playerFrameBorderUI, rewardItemPrefab, rewardListParent, confetti)
};

}  // namespace quorvel
