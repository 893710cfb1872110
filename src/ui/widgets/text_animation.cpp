/*
 * Reveals a text letter by letter with a tween, then clears it at once or after a wait. Play can
 * interrupt either phase.
 */
#include "ui/widgets/text_animation.h"

#include "engine/motion/tween.h"
#include "engine/objects/routine_runner.h"

namespace quorvel {

REGISTER(TextAnimation, Play)

void TextAnimation::Play(const std::string& text) {
  constexpr float perLetter = 0.05f;
  Owner().SetActive(true);
  // A wait left from the last text would otherwise clear the new one too early.
  if (hiding_) hiding_->Stop();
  Tweens::Stop(this);
  textUI->SetText(text);
  textUI->shown = -1;
  if (!isPlayAnimation) return HideWhenFinished();
  const int letters = textUI->Letters();
  // The time grows with the text: 20 letters take 1 second.
  Change(this, 0, letters, perLetter * float(letters), [this](int shown) { textUI->shown = shown; })
      .With(Ease::linear)
      .Ended(this, &TextAnimation::HideWhenFinished);
}

void TextAnimation::HideWhenFinished() {
  if (!autoHideWhenFinish) return;
  if (timeDisplayBeforeHide <= 0) return textUI->SetText("");
  hiding_ = After(float(timeDisplayBeforeHide), [this] { textUI->SetText(""); });
}

}  // namespace quorvel
