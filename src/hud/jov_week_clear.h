// After the last song of a week: what the week brought, and which one is open now.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class JOVWeekClear : public Component {
 public:
  // Pays for the week and opens the next. That happens before anything is shown, so that nobody who closes
  // the game loses a week that is won.
  void Complete();

 private:
  void Enabled() override;
  Routine Reveal();
  void OpenNextWeeks();

  Ref<Label> txtResult;     // of the week
  Ref<Object> gUnlockWeek;  // shown when a new one is open
  Ref<Label> txtResult2;    // which one
  Ref<Object> coinRewardInfo;
  Ref<Label> txtCoinBonus;

  int weekScore = 0, highScore = 0;
  int coinBonus = 0;
  int newWeek = -1;  // -1: none
  bool revealed = false;

  FIELDS(JOVWeekClear, Component, txtResult, gUnlockWeek, txtResult2, coinRewardInfo, txtCoinBonus)
};

}  // namespace quorvel
