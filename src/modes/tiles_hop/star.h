// Hangs over the road, for the ball to take it along.
#pragma once
#include "modes/tiles_hop/player.h"

namespace quorvel::TilesHop {

class Star : public Component {
 private:
  void Frame() override;
  void Collect();

  Ref<Player> player;
  Ref<Object> collectedEffect;  // a template
  float before_ = 0;            // where the ball was

  FIELDS(Star, Component, player, collectedEffect)
};

}  // namespace quorvel::TilesHop
