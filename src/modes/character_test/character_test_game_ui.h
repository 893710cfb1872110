// Around a singer who is only tried out: whoever cannot miss is told of no misses.
#pragma once
#include "hud/game_ui.h"
#include "play/health_bar.h"

namespace quorvel {

class CharacterTestGameUI : public GameUI {
  const char* LineFor(const Play&) const override {
    return "{4} | Speed:x{5:0.#}\n Score:{0} | Accuracy:{2}% | Rating:{7}";
  }

  FIELDS(CharacterTestGameUI, GameUI)
};

// It never redraws.
class CharacterTestHealthBar : public HealthBar {
  void UpdateBar(bool = false) override {}

  FIELDS(CharacterTestHealthBar, HealthBar)
};

}  // namespace quorvel
