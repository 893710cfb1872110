/*
 * Slides a panel between two marked places with a short tween in unscaled time. Both directions go
 * through MoveTowards, and ReShow runs the hide and then the show as a routine.
 */
#include "ui/popups/popup.h"

#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(Popup, showPopup, hidePopup, ReShow)

void Popup::Started() {
  init();
  if (!popup) popup = Owner();
}

void Popup::showPopup() {
  if (popup) popup->SetActive(true);
  MoveTowards(*showPos);
  shown = true;
}

void Popup::hidePopup() {
  MoveTowards(*hidePos);
  shown = false;
}

void Popup::MoveTowards(const RectTransform& place) {
  // The latest call wins: an earlier move still running would otherwise keep writing the position
  // against this one.
  Tweens::Stop(*this);
  MoveTo(*this, place.Owner().position.Flat(), 0.2f).With(Ease::outBack).Unscaled();
}

void Popup::MoveGuiElement(float x, float y) {
  Tweens::Stop(*this);
  Owner().position = {x, y, 0};
}

void Popup::ReShow() { Run(GoAndComeBack()); }

Routine Popup::GoAndComeBack() {
  hidePopup();
  co_await Seconds(0.2f);
  showPopup();
}

}  // namespace quorvel
