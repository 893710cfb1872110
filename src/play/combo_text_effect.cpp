/*
 * Shows a count in digits that grow from nothing. ShowComboText lets them shrink again, 0.85 s in
 * all, while Preview leaves them standing.
 */
#include "play/combo_text_effect.h"

#include "engine/motion/tween.h"
#include "play/text_score_bonus_effect.h"

namespace quorvel {

REGISTER(ComboTextEffect, ShowComboText, Preview)

void ComboTextEffect::Created() { container->scale = {}; }

void ComboTextEffect::ShowComboText(int count) {
  ShowDigits(numSprites, numSpritesSource, std::to_string(count));
  // Stopped before the scale is reset, or the end of an earlier sequence would shrink the new
  // number.
  Tweens::Stop(this);
  container->scale = {};
  Sequence(this)
      .Then(ScaleTo(container, 1, 0.2f).With(Ease::outBack))
      .Wait(0.5f)
      .Then(ScaleTo(container, 0, 0.15f));
}

void ComboTextEffect::Preview(int count) {
  ShowDigits(numSprites, numSpritesSource, std::to_string(count));
  Tweens::Stop(this);
  container->scale = {};
  ScaleTo(container, 1, 0.2f).For(this);
}

}  // namespace quorvel
