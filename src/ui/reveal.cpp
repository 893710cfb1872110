/*
 * Fades a view in and out, with a box that springs if there is one. Showing works through
 * activation: Show switches the object on, and Enabled starts the animation. Hide leaves the
 * object active until its fade has ended, and leaving_ marks that time.
 */
#include "ui/reveal.h"

#include "core/audio_manager2.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(Reveal, Show, Hide)

bool Reveal::IsShown() const { return Owner().IsActive() && !leaving_; }

// Called during a fade-out, this turns it round from the current opacity, since only Enabled sets
// that to 0. A view already shown stays untouched.
void Reveal::Show() {
  if (!Owner().IsActive())
    Owner().SetActive(true);
  else if (leaving_)
    Open();
}

void Reveal::Enabled() {
  Whole().opacity = 0;
  Open();
}

void Reveal::Open() {
  constexpr float fadeTime = 0.1f, springTime = 0.3f;
  leaving_ = false;
  Group& whole = Whole();
  // Also stops a closing fade, whose end would otherwise switch the reopened object off.
  Tweens::Stop(whole);
  whole.touchable = true;
  FadeTo(whole, 1, fadeTime).Unscaled();
  if (box) {
    Tweens::Stop(box);
    box->scale = {0.82f, 0.82f};
    ScaleTo(box, 1, springTime).With(Ease::outBack).Unscaled();
  }
  if (!openSound.empty()) AudioManager2::Instance().PlaySFX(openSound);
}

void Reveal::Hide() {
  // A repeated call gives no second sound and no second onHide.
  if (!IsShown()) return;
  constexpr float fadeTime = 0.12f;
  leaving_ = true;
  Group& whole = Whole();
  Tweens::Stop(whole);
  whole.touchable = false;
  FadeTo(whole, 0, fadeTime).Unscaled().Ended(this, [this] { Owner().SetActive(false); });
  if (box) {
    Tweens::Stop(box);
    ScaleTo(box, 0.92f, fadeTime).Unscaled();
  }
  if (!closeSound.empty()) AudioManager2::Instance().PlaySFX(closeSound);
  onHide();
}

void Reveal::Disabled() { leaving_ = false; }

}  // namespace quorvel
