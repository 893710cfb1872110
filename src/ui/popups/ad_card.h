// The break that players ask for to earn something: the curtain falls, somebody counts to the end of it, and
// the reward is theirs. Whoever does not want to wait gets none.
#pragma once
#include "ads/ad_service.h"
#include "engine/draw/group.h"
#include "engine/widgets/image.h"
#include "ui/popups/shared_view.h"
#include "ui/widgets/time_count_down.h"

namespace quorvel {

// For tests and scripts: whether there are breaks, and whether the curtain tears in the middle of them.
ENUM(AdSupply, plenty, none, torn)

// It goes on while the game is paused or slowed down, and removes itself when it is over.
class AdCard : public SharedView<AdCard> {
 public:
  static constexpr const char* path = "ui/AdCard";

  static void Offer();  // this is what players see who ask for an ad
  static inline AdSupply supply = AdSupply::plenty;

  void Show(Ad::Listener listener);
  void Skip();

 private:
  void Created() override;
  void End(std::function<void()> Ad::Listener::*how);
  void PullCurtain(float to, std::function<void()> then);
  void HangCurtain(float apart);

  int seconds = 5;
  Ref<TimeCountDown> countDown;
  Ref<Image> timeLeft;
  Ref<Group> card;                 // all that stands before the curtain
  Ref<Label> tip;                  // one thing that is good to know, another one each time
  Ref<Object> left, right, swags;  // the curtain, closed

  Ad::Listener listener_;
  bool wasMusicPlaying_ = false;
  float apart_ = 0;  // 1: the curtain is out of sight

  FIELDS(AdCard, Component, seconds, countDown, timeLeft, card, tip, left, right, swags)
};

}  // namespace quorvel
