// The screen "tap-line": the player drags the line on which notes are tapped to where the thumbs rest.
#pragma once
#include "ui/scenes/screens.h"

namespace quorvel {

class AdjustTapAreaPositionController : public Page {
 public:
  void Show(const std::string& about) override;
  void OnClickApply();
  void Step(int by);  // for keys and pads

 private:
  void Frame() override;
  void Disabled() override;
  void MoveTo(float y);  // on an upright screen; it stays in the lower half, above the score
  void Apply();

  Ref<Object> tapArea;
  float y_ = 0;
  bool isMoved_ = false;

  FIELDS(AdjustTapAreaPositionController, Page, tapArea)
};

}  // namespace quorvel
