// On the root of what lies over a paused game: its movements, waits and counters go by the player's clock.
#pragma once
#include "component.h"

namespace engine {

class PlayersTime : public Component {
 public:
  static bool Rules(const Entity* who);    // an object or a component, wherever it lies below such a root
  static float StepOf(const Entity* who);  // seconds that the last frame took for it

  FIELDS(PlayersTime, Component)
};

}  // namespace engine
