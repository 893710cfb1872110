// A text that runs across the screen without end, for titles that are longer than their place.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class TextScroller : public Component {
 public:
  void SetText(const std::string& text);  // a text that runs is followed by the new one
  void Init(bool force);                  // remembers where and what the text is now
  void MoveText();
  void OnTextChange();  // begins again at once
  void Stop();          // and stands where it was
  bool IsOverflow() const;

 private:
  void Created() override { Init(false); }
  void Started() override;
  std::string Chain(const std::string& text) const;
  float ScreenWidth() const;

  Ref<Label> uiText;
  float speed = 1;  // 200 units a second
  bool moveRight = true;
  int numberTextDupplicate = 1;  // in a row, with a space between them
  float offsetX = 0;             // further behind the right edge at the start
  bool auToStart = true;
  float offsetOverflow = 0;
  int maxTextLength = 5000;  // letters of the whole chain

  Vec3 startLocalPosition;
  std::string originalText;
  bool initialized = false;

  FIELDS(TextScroller, Component, uiText, speed, moveRight, numberTextDupplicate, offsetX, auToStart,
         offsetOverflow, maxTextLength)
};

}  // namespace quorvel
