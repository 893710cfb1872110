// A panel that moves between a place on the screen and one beside it.
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/rect_transform.h"

namespace quorvel {

class Popup : public Component {
 public:
  void showPopup();
  void hidePopup();
  bool isShow() const { return shown; }
  void ReShow();  // goes and comes back with something new
  void init() { shown = false; }
  void MoveGuiElement(float x, float y);

 protected:
  void Started() override;

  Ref<RectTransform> hidePos, showPos;  // only mark the two places
  Ref<Object> popup;                    // what becomes active; none: this object

 private:
  Routine GoAndComeBack();
  void MoveTowards(const RectTransform& place);
  bool shown = false;

  FIELDS(Popup, Component, hidePos, showPos, popup)
};

}  // namespace quorvel
