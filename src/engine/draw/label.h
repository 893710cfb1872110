// Text in the scene. In an object with an area it stands within this area, else around the object's position.
#pragma once
#include "engine/draw/painter.h"
#include "engine/draw/text.h"

namespace engine {

ENUM(Level, top, middle, bottom)

class Label : public Visual, public TextStyle {
 public:
  std::string text;
  FontPtr font;  // none: the usual one
  Level level = Level::middle;
  float smallest = 0;  // long translations shrink down to this size to fit the area; 0: they keep their size
  MaterialPtr material;

  void SetText(const std::string& to) { text = to; }
  // The room that the text takes, in pixels of the reported screen; with a width it is broken there.
  Vec2 Measure(float width = 0);
  int Letters();                       // how many there are to show
  LetterPlace Find(std::size_t byte);  // where it stands in the area

  void Draw(Painter& painter) override;

 private:
  // What its layout is for. A text that stays is laid out once.
  struct Request {
    std::string text;
    TextStyle style;
    FontPtr font;
    Vec2 box;
    float smallest = 0, sharpness = 0;
    int turn = 0;
  };

  Font* UsedFont();
  TextLayout Measured(float width = 0);
  void LayOutFor(Vec2 box, float fitting, float sharpness);

  Request laidOut_;
  TextLayout layout_;

  FIELDS(Label, Visual, text, font, size, color, align, level, wrap, tags, evenDigits, lineHeight, smallest,
         outline, outlineColor, shadow, shadowColor, shown, material)
};

}  // namespace engine
