/*
 * Shows one picture of the count at a time with its sound, lets it fade, and can play the whole
 * count as a preview outside of a song.
 */
#include "hud/intro_data.h"

#include "core/sounds/audio_manager2.h"
#include "engine/draw/group.h"
#include "engine/draw/sprite.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(IntroData, Preview)

void IntroData::Hide() {
  for (auto& picture : {firstSprite, readySprite, setSprite, goSprite})
    if (picture) picture->SetActive(false);
  Owner().SetActive(false);
}

void IntroData::ShowStep(int step, float fadeTime, Ease ease) {
  const std::pair<Ref<Object>, ClipPtr> all[] = {
      {firstSprite, intro3Clip}, {readySprite, intro2Clip}, {setSprite, intro1Clip}, {goSprite, introGoClip}};
  for (auto& [picture, sound] : all)
    if (picture) picture->SetActive(false);
  if (step == 0) return;
  // Steps count from 1: step 1 is firstSprite with intro3Clip, step 4 goSprite with introGoClip.
  // Step 0 has returned above, as a beat without picture or sound.
  auto& [picture, sound] = all[step - 1];
  if (sound) AudioManager2::Instance().PlaySFX(sound);
  if (!picture) return;
  picture->SetActive(true);
  // An earlier punch is brought to its end first, so that the scale read for the new one is not
  // caught in mid-swing.
  Tweens::Finish(picture);
  PunchScale(picture, picture->scale * 0.2f, 0.3f, 7, 0.5f);
  Group& whole = picture->GetOrAdd<Group>();
  Tweens::Stop(whole);
  // A former fade may have left the picture transparent.
  whole.opacity = 1;
  if (fadeTime > 0) FadeTo(whole, 0, fadeTime).With(ease);
}

// ---- outside of songs ----

void IntroData::Preview() { Run(PlayPreview()); }

Routine IntroData::PlayPreview() {
  const int aboveAll = 2000;
  const float stepTime = 0.5f;
  for (auto& sprite : Owner().AllInChildren<Sprite>(true)) sprite->order += aboveAll;
  for (int step = 1; step <= steps; ++step) {
    ShowStep(step, step == steps ? 0 : stepTime, Ease::inOutCubic);  // "go" stays
    co_await Seconds(stepTime);
  }
}

}  // namespace quorvel
