// Shows what a pad reports, by the names that mappings of lanes use, for whoever wonders which button is
// which.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/label.h"

namespace quorvel {

class ControllerInputTest : public Component {
 private:
  void Frame() override;

  Ref<Label> debugText;

  FIELDS(ControllerInputTest, Component, debugText)
};

}  // namespace quorvel
