#include "ui/popups/alpha_loading.h"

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
  progress = {};
  ShowProgress();
  Group& whole = Owner().GetOrAdd<Group>();
  Tweens::Stop(whole);
  Hold(true);
  whole.opacity = 0;
  FadeTo(whole, 1, duration).Unscaled();
}

// Fingers and the back key, which belong to what comes to light as soon as the wait is over.
void AlphaLoading::Hold(bool on) {
  Owner().Get<Group>()->touchable = on;
  Owner().Get<BackKey>()->SetOn(on);
}

void AlphaLoading::EndLoading(float duration) {
  if (isEnding) return;
  isEnding = true;
  progress.percent = 100;
  if (Time().scale == 0) return Owner().Destroy();  // it must not outlast a pause
  Run(End(duration));
}

Routine AlphaLoading::End(float duration) {
  Group& whole = Owner().GetOrAdd<Group>();
  Tweens::Stop(whole);
  Hold(false);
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
