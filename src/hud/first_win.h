// What follows the first victory of all, in place of a result: Gran Wick hands over the medal, and the coins
// fly into the purse. It ends by itself, and sooner with a tap.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/figure.h"
#include "engine/widgets/image.h"
#include "play/sequences.h"

namespace engine {
class Label;
}

namespace quorvel {

class FirstWin : public Component, public Told {
 public:
  void Load(const std::string& textId, std::function<void()> onEnd) override;
  void End();

 private:
  Routine HandOver();
  Tween Rise();

  Ref<Figure> giver;
  Ref<Object> hand, glory;  // where the medal comes from, and what shines around it
  Ref<Image> medal;
  Ref<Label> coins;

  FIELDS(FirstWin, Component, giver, hand, glory, medal, coins)
};

}  // namespace quorvel
