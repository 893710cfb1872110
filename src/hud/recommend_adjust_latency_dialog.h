// Beside the dialogue box of the hint that wireless headphones are late: its answers. Whoever says yes comes
// to the settings at once, and back to the box when that is done.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

class RecommendAdjustLatencyDialog : public Component {
 public:
  void OnClickYes();

 private:
  Ref<Object> buttonYes, buttonNo, buttonContinue;

  FIELDS(RecommendAdjustLatencyDialog, Component, buttonYes, buttonNo, buttonContinue)
};

}  // namespace quorvel
