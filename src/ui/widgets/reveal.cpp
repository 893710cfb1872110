#include "ui/widgets/reveal.h"

#include <algorithm>

#include "core/sounds/audio_manager2.h"
#include "engine/draw/screen.h"
#include "engine/motion/tween.h"
#include "engine/widgets/back_key.h"
#include "engine/widgets/canvas.h"

namespace quorvel {

REGISTER(Reveal, Show, Hide)

bool Reveal::IsShown() const { return Owner().IsActive() && !leaving_; }

void Reveal::Show() {
  if (!Owner().IsActive()) return Owner().SetActive(true);
  if (!leaving_) return;
  Open();
  if (auto back = Owner().Get<BackKey>()) {  // something may have opened below it meanwhile
    back->SetOn(false);
    back->SetOn(true);
  }
}

void Reveal::Created() {
  Screen::The().resized.Add(*this, [this] {
    if (!box || !IsShown()) return;
    Tweens::Stop(box);  // it may still be springing to the size that fitted before
    box->scale = Vec2(1, 1) * FullScale();
  });
}

// Whole on every screen: a box that is too high for a wide one comes smaller.
float Reveal::FullScale() const {
  constexpr float ribbon = 70;  // stands over its upper edge
  const RectTransform* own = RectTransform::Of(box.Get());
  const auto canvas = box->InParents<Canvas>();
  return own && canvas ? std::min(canvas->Size().y / (own->Size().y + 2 * ribbon), 1.f) : 1;
}

void Reveal::Enabled() {
  Whole().opacity = 0;
  Open();
}

void Reveal::Open() {
  constexpr float fadeTime = 0.1f, springTime = 0.3f;
  leaving_ = false;
  Group& whole = Whole();
  Tweens::Stop(whole);
  whole.touchable = true;
  FadeTo(whole, 1, fadeTime).Unscaled();
  if (box) {
    Tweens::Stop(box);
    const float full = FullScale();
    box->scale = Vec2(0.82f, 0.82f) * full;
    ScaleTo(box, full, springTime).With(Ease::outBack).Unscaled();
  }
  if (!openSound.empty()) AudioManager2::Instance().PlaySFX(openSound);
}

void Reveal::Hide() {
  if (!IsShown()) return;
  constexpr float fadeTime = 0.12f;
  leaving_ = true;
  Group& whole = Whole();
  Tweens::Stop(whole);
  whole.touchable = false;
  FadeTo(whole, 0, fadeTime).Unscaled().Ended(this, [this] { Owner().SetActive(false); });
  if (box) {
    Tweens::Stop(box);
    ScaleTo(box, 0.92f * FullScale(), fadeTime).Unscaled();
  }
  if (!closeSound.empty()) AudioManager2::Instance().PlaySFX(closeSound);
  onHide();
}

void Reveal::Disabled() { leaving_ = false; }

}  // namespace quorvel
