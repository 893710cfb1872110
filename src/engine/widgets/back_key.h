// The back key of a phone, which is Escape on a keyboard.
#pragma once
#include "engine/objects/object.h"

namespace engine {

// Hears of the key while no other one has been enabled after it: the popup on top, not the screen behind it.
class BackKey : public Component {
 public:
  Event<> onBack;

  static void Press();

 private:
  void Enabled() override;
  void Disabled() override;

  FIELDS(BackKey, Component, onBack)
};

}  // namespace engine
