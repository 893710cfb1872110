/*
 * Covers the screen while something loads and removes itself afterwards. StartLoading fades it in
 * and may come again during a fade-out, which it cancels; Frame moves the progress on and ends the
 * cover by itself after maxTimeDestroy; EndLoading fades it out and destroys it.
 */
#include "ui/alpha_loading.h"

#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/widgets/back_key.h"

namespace quorvel {

REGISTER(AlphaLoading)

void AlphaLoading::Created() {
  SharedView::Created();
  if (&Instance() != this) Owner().Destroy();
}

void AlphaLoading::StartLoading(float duration) {
  StopRoutines();  // one that was about to go stays
  isEnding = false;
  elapsed = 0;
  ShowProgress();
  Group& whole = Owner().GetOrAdd<Group>();
  Tweens::Stop(whole);
  Owner().Get<BackKey>()->SetOn(true);
  whole.opacity = 0;
  FadeTo(whole, 1, duration).Unscaled();
}

void AlphaLoading::EndLoading(float duration) {
  // Frame calls this again on each frame past the limit; without the check the fade would start
  // anew every time.
  if (isEnding) return;
  isEnding = true;
  progress.percent = 100;
  if (Time().scale == 0) return Owner().Destroy();  // it must not outlast a pause
  Run(End(duration));
}

Routine AlphaLoading::End(float duration) {
  Group& whole = Owner().GetOrAdd<Group>();
  Tweens::Stop(whole);
  // Touches are let go before the fade, so what lies beneath need not wait for its end.
  whole.touchable = false;
  Owner().Get<BackKey>()->SetOn(false);  // it belongs to what comes to light
  FadeTo(whole, 0, duration).Unscaled();
  co_await RealSeconds(duration);
  Owner().Destroy();
}

void AlphaLoading::ShowCustomLoadingText(const std::string& text) {
  isCustomText = true;
  loadingText->SetText(text);
}

void AlphaLoading::Frame() {
  progress.Creep();
  ShowProgress();
  elapsed += Time().step;
  if (elapsed > float(maxTimeDestroy)) EndLoading(0.5f);
}

void AlphaLoading::ShowProgress() {
  if (!isCustomText) loadingText->SetText(progress.Text());
}

}  // namespace quorvel
