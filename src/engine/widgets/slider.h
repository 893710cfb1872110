// A value that is dragged between two ends.
#pragma once
#include "engine/widgets/rect_transform.h"
#include "engine/widgets/widget.h"

namespace engine {

class Slider : public Widget {
 public:
  float from = 0, to = 1;
  bool wholeNumbers = false;
  float step = 0;        // of an arrow key; 0: a twentieth of the way
  bool upright = false;  // grows from the bottom to the top
  bool usable = true;
  Event<float> onChange;
  Event<float> onRelease;  // the finger has settled on a value

  float Value() const { return value; }
  float Part() const { return to == from ? 0 : (value - from) / (to - from); }
  void Set(float to, bool tell = true);  // silently when code only fills in what is stored
  void SetValue(float to) { Set(to); }

  bool Takes() const override { return true; }
  bool Keeps() const override { return usable; }
  void Down(const Finger& finger) override { Move(finger); }
  void Move(const Finger& finger) override;
  void Up(const Finger& finger, bool inside) override;
  bool Steer(Vec2 way) override;

 private:
  void Enabled() override { ShowParts(); }
  void ShowParts();

  float value = 0;
  Ref<RectTransform> handle;  // stands at the value
  Ref<RectTransform> filled;  // reaches from the start to the value

  FIELDS(Slider, Widget, from, to, wholeNumbers, step, upright, usable, value, handle, filled, onChange,
         onRelease)
};

}  // namespace engine
