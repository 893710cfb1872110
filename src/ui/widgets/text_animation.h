// Words that appear letter by letter and go again: what is sung or said on a stage.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/label.h"

namespace quorvel {

class TextAnimation : public Component {
 public:
  void Play(const std::string& text);  // may have colour tags

 private:
  void HideWhenFinished();

  Ref<Label> textUI;
  bool isPlayAnimation = true;  // otherwise the text is there at once
  bool autoHideWhenFinish = true;
  int timeDisplayBeforeHide = 0;  // seconds

  RoutineHandle hiding_;

  FIELDS(TextAnimation, Component, textUI, isPlayAnimation, autoHideWhenFinish, timeDisplayBeforeHide)
};

}  // namespace quorvel
