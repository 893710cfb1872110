// After the last song of a week: what the week brought, and which one is open now.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class JOVWeekClear : public Component {
  void Enabled() override;
  Routine Reveal();

  Ref<Label> txtResult;     // of the week
  Ref<Object> gUnlockWeek;  // shown when a new one is open
  Ref<Label> txtResult2;    // which one
  Ref<Object> coinRewardInfo;
  Ref<Label> txtCoinBonus;

  bool revealed = false;

  FIELDS(JOVWeekClear, Component, txtResult, gUnlockWeek, txtResult2, coinRewardInfo, txtCoinBonus)
};

}  // namespace quorvel
