/*
 * Runs the overlay that covers a scene change. StartLoading clears what the previous load left
 * behind and shows everything at once, Frame moves the percentage on and offers a way out after
 * skipDelay, and EndLoading fades the view before switching its parts off. IsLoading reads whether
 * content is active, so the overlay still counts as loading during that fade.
 */
#include "ui/popups/scene_loading.h"

#include "content/loading_text.h"
#include "core/debug_log.h"
#include "core/texts/text_translator.h"
#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(SceneLoading, StartLoading, EndLoading, OnClickSkip, OnBack)

// Downloads tell here how far they are.
static const auto shows = LoadingText::Show.Answer([](const std::string& text) {
  if (SceneLoading::Exists()) SceneLoading::Instance().ShowCustomLoadingText(text);
});

void SceneLoading::StartLoading() {
  StopRoutines();  // the end of an earlier load must not hide this one
  progress = {};
  loadingTime = 0;
  isSkipShown = isCustomText = isCancelled = mayCancel = false;
  OnSkip = nullptr;
  endOnSkip = true;
  ShowProgress();
  btnSkip->Owner().SetActive(false);
  if (loadingImage && !loadingSprites.empty()) loadingImage->picture = PickButLast(loadingSprites);

  bg->SetActive(true);
  bg->GetOrAdd<Group>().touchable = true;
  content->SetActive(true);
  Group& whole = Owner().GetOrAdd<Group>();
  Tweens::Stop(whole);
  whole.opacity = 1;  // at once: what lies below may change in this very frame
  whole.touchable = true;
}

void SceneLoading::LetTapsThrough() { bg->GetOrAdd<Group>().touchable = false; }

void SceneLoading::EndLoading() {
  progress.percent = 100;
  // A second call during the fade drops the first Hide and starts another, which raises onHide
  // again because content is still active.
  StopRoutines();
  Run(Hide());
}

Routine SceneLoading::Hide() {
  if (IsLoading()) {
    Log("On hide sceneloading");
    onHide();
    Group& whole = Owner().GetOrAdd<Group>();
    whole.touchable = false;  // impatient fingers reach the new scene while it appears
    FadeTo(whole, 0, animTime).Unscaled();
  }
  // Real seconds match the unscaled fade, so the parts go off when it is over even if game time
  // stands still.
  co_await RealSeconds(animTime);
  bg->SetActive(false);
  content->SetActive(false);
  btnSkip->Owner().SetActive(false);
}

void SceneLoading::ShowCustomLoadingText(const std::string& text) {
  // Keeps ShowProgress from writing the percentage over this text in the next frame; StartLoading
  // clears it.
  isCustomText = true;
  loadingText->SetText(text);
}

void SceneLoading::ShowCustomLoadingTextWithSkipButton(const std::string& text, std::function<void()> onSkip,
                                                       bool thenEnd) {
  ShowCustomLoadingText(text);
  btnSkip->Owner().SetActive(true);
  OnSkip = std::move(onSkip);
  endOnSkip = thenEnd;
}

void SceneLoading::OnClickSkip() {
  const bool ends = isCancelled = endOnSkip;  // the action may start another load
  // Calls a copy, because a StartLoading inside the action sets OnSkip to null while the function
  // is still running. It also sets endOnSkip to true, so reading that afterwards would end the new
  // load.
  if (auto action = OnSkip) action();
  if (ends) EndLoading();
}

void SceneLoading::OnBack() {
  if (mayCancel || btnSkip->Owner().IsActive()) OnClickSkip();
}

void SceneLoading::Frame() {
  if (!IsLoading()) return;
  progress.Creep();
  ShowProgress();
  loadingTime += Time().unscaledStep;
  // A button that a caller has already shown with its own action is left alone. The one offered
  // here has no action unless OnSkip was set, and a click then just cancels and ends the load.
  if (!isSkipShown && loadingTime >= skipDelay && !btnSkip->Owner().IsActive()) OfferSkip();
}

void SceneLoading::ShowProgress() {
  if (!isCustomText) loadingText->SetText(progress.Text());
}

void SceneLoading::OfferSkip() {
  DebugLog::Log("Showing skip button after ", skipDelay, " seconds of stalled loading");
  isSkipShown = true;
  btnSkip->Owner().SetActive(true);
}

// The back key, which else does nothing here, leads out, too.
Answer<bool> SceneLoading::WaitFor(std::vector<RoutineHandle> work) {
  mayCancel = true;
  // StartLoading has to come before this wait: it clears isCancelled, and a value left from an
  // earlier skip would end the wait at once and stop the work.
  co_await Until([this, &work] { return isCancelled || std::ranges::none_of(work, &RoutineHandle::Get); });
  mayCancel = false;
  if (isCancelled)
    for (auto& each : work)
      if (each) each->Stop();
  co_return !isCancelled;
}

}  // namespace quorvel
