// What stands around a food run. Between the songs its plates are buttons, for fingers, keys and pads.
#pragma once
#include "hud/game_ui.h"

namespace quorvel {

class FoodGameController;

class FoodGameUI : public GameUI {
 public:
  void UpdateScoreInfo() override;

 private:
  void Frame() override;
  const char* LineFor(const Play& play) const override;
  bool NeedsButtons() const override;
  bool HasFood() const;
  void TellRound();

  Ref<FoodGameController> game;
  Ref<Object> choice;                 // shown while the player chooses
  std::vector<Ref<Object>> buttons;   // over the plates
  Ref<Object> liftHint, eatHint;      // what to do now
  std::vector<Ref<Object>> songTime;  // there is none before a plate is opened
  int toldRound_ = 0;

  FIELDS(FoodGameUI, GameUI, game, choice, buttons, liftHint, eatHint, songTime)
};

}  // namespace quorvel
