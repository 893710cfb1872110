// A rectangle around a text.
#pragma once
#include "engine/widgets/flow.h"

namespace engine {

class Label;

// As large as the Label of its object needs: a speech bubble, or a paragraph in a column.
class TextRect : public RectTransform {
 public:
  bool fitWidth = false, fitHeight = true;
  float widest = 0;  // longer lines are broken there; 0: no limit

  float OwnLength(Axis axis) const override;

 private:
  Vec2 Measure(float width) const;

  // Rectangles are asked again and again, and text is slow to measure: the last answer holds while the
  // question stays the same.
  struct Answer {
    std::string text;
    float letters = 0, width = 0;
    Vec2 size;
  };
  mutable Answer last_;

  FIELDS(TextRect, RectTransform, fitWidth, fitHeight, widest)
};

}  // namespace engine
