// Something that is on or off.
#pragma once
#include "engine/widgets/button.h"
#include "engine/widgets/rect_transform.h"

namespace engine {

class Switch : public Button {
 public:
  Event<bool> onChange;

  bool Value() const { return value; }
  void Set(bool to, bool tell = true);  // silently when code only fills in what is stored
  void SetValue(bool to) { Set(to); }

  void Tap() override;

 protected:
  void Enabled() override;
  void Frame() override;

 private:
  void ShowParts();

  bool value = false;
  Ref<Object> whenOn, whenOff;  // only one of them is active
  Ref<RectTransform> knob;      // slides between the left end and the right
  float slid_ = 0;              // where the knob is, from 0 to 1

  FIELDS(Switch, Button, value, whenOn, whenOff, knob, onChange)
};

}  // namespace engine
