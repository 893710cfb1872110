// What a finger would press now.
#pragma once
#include "engine/widgets/button.h"
#include "engine/widgets/fingers.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/shown.h"
#include "engine/widgets/slider.h"

namespace quorvel {

// A button, a slider or a field. None: this is something else, or something lies over it.
inline Ref<Widget> TouchableOf(const engine::Shown& one) {
  Ref<Widget> widget = one.object->Get<InputField>();
  if (auto button = one.object->Get<Button>(); button && button->usable && button->IsOn()) widget = button;
  if (auto slider = one.object->Get<Slider>(); slider && slider->usable) widget = slider;
  const Ref<Widget> hit = widget ? engine::Fingers::Hit(one.at) : nullptr;
  return hit && hit->Owner().IsBelow(widget->Owner()) ? widget : nullptr;
}

}  // namespace quorvel
