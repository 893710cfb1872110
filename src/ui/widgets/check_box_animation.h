// A box to tick that moves: one row of pictures leads to "on", another one back to "off".
#pragma once
#include "ui/widgets/image_animate.h"

namespace quorvel {

class CheckBoxAnimation : public Component {
 public:
  void Init(bool state);  // as it is stored
  void Toggle();
  Event<> onEnable, onDisable;

 private:
  void ShowState(bool isAnimated);

  Ref<ImageAnimate> enable, disable;
  bool isEnable = true;

  FIELDS(CheckBoxAnimation, Component, enable, disable, isEnable, onEnable, onDisable)
};

}  // namespace quorvel
