/*
 * Shows one of two picture rows for the box's state and fires the matching event, which Init does
 * as well as Toggle; without animation the row jumps to its last picture.
 */
#include "ui/widgets/check_box_animation.h"

#include "engine/objects/clock.h"

namespace quorvel {

REGISTER(CheckBoxAnimation, Init, Toggle)

void CheckBoxAnimation::Init(bool state) {
  isEnable = state;
  ShowState(false);
}

void CheckBoxAnimation::Toggle() {
  isEnable = !isEnable;
  ShowState(Time().scale != 0);  // in a pause nothing would move
}

void CheckBoxAnimation::ShowState(bool isAnimated) {
  auto& shown = isEnable ? enable : disable;
  auto& hidden = isEnable ? disable : enable;
  shown->Owner().SetActive(true);
  if (isAnimated)
    shown->Play();
  else
    shown->UpdateSprite(int(shown->spriteList.size()) - 1);
  hidden->Owner().SetActive(false);
  // Rewinds the hidden row, so that it starts from its first picture when its turn comes.
  hidden->UpdateSprite(0);
  (isEnable ? onEnable : onDisable)();
}

}  // namespace quorvel
