// Tells the player what there was, one thing after the other. All of it is booked before, and a song is never
// interrupted: what comes meanwhile is told in the next menu, also if the game is closed before.
#pragma once
#include <deque>

#include "economy/reward_system.h"
#include "economy/wallet.h"
#include "engine/motion/particles.h"
#include "engine/widgets/image.h"
#include "ui/popups/shared_view.h"
#include "ui/widgets/reveal.h"

namespace engine {
class Label;
}

namespace quorvel {

class RewardReceivedPopup : public SharedView<RewardReceivedPopup> {
 public:
  static constexpr const char* path = "ui/RewardReceivedPopup";

  void Show(const ReceivedRewards& received);  // after those that still wait
  bool HasRewardReceived() const;              // some have still to be shown
  void Hide();                                 // the next one follows
  bool IsShown() const { return container->IsShown(); }
  static void TellKept();                        // what the last run has not told
  static std::vector<std::string> NewSingers();  // that are still to be told: "New singer: Gran Wick"

  // For whoever shows something else first: until it is told, purses do not count it.
  [[nodiscard]] static std::shared_ptr<const Money> HoldBack(const ReceivedReward& reward);

 private:
  struct Waiting {
    ReceivedReward reward;
    std::shared_ptr<const Money> held;  // of coins and gems: purses count them when they have flown there
  };
  void Created() override;
  void Add(const ReceivedReward& reward);
  void KeepWaiting() const;
  void WaitForMenu();
  void ShowRewardReceivedPopup();
  void ShowRewardPopup(const ReceivedReward& reward);

  std::deque<Waiting> receivedRewards;  // the first one is shown, once the popup is
  double shownSince = 0;

  Ref<Reveal> container;
  Ref<Label> rewardText, numText, guideText;
  Ref<Label> reasonText;  // what it is for
  Ref<Image> rewardIcon;
  Ref<Particles> confetti;

  FIELDS(RewardReceivedPopup, Component, container, rewardText, numText, guideText, reasonText, rewardIcon,
         confetti)
};

}  // namespace quorvel
