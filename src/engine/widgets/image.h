// A picture, a panel or a plain colour that fills a widget's rectangle.
#pragma once
#include "engine/widgets/widget.h"

namespace engine {

ENUM(FillWay, whole, right, left, up, down, round)

// It stops fingers, like everything that covers something: a transparent one is a popup's shield.
class Image : public Widget {
 public:
  PicturePtr picture;  // none: only the colour. One with rims is stretched between them
  Color color;
  FillWay fill = FillWay::whole;  // round: clockwise from the top
  float amount = 1;               // how much of it shows
  bool keepShape = false;         // as large as fits, instead of stretched
  MaterialPtr material;

  void SetAmount(float to) { amount = to; }
  void ShowInstead(const PicturePtr& other) { instead_ = other; }  // a button's look for the moment

  void Draw(Painter& painter) override;

 private:
  void DrawRound(Painter& painter, const Picture& shown, Rect area, float part) const;
  PicturePtr instead_;

  FIELDS(Image, Widget, picture, color, fill, amount, keepShape, material)
};

}  // namespace engine
