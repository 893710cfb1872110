/*
 * Shows short messages that rise and fade, reusing finished views. ToastManager takes a view from
 * its pool or makes one, and passes itself along as the cache; when the rise ends, the Toast gives
 * its view back there and then calls the caller's callback.
 */
#include "ui/popups/toast_manager.h"

#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/objects/template.h"

namespace quorvel {

REGISTER(Toast)
REGISTER(ToastManager)

void ToastManager::showToast(const std::string& text, bool, std::function<void()> onDone) {
  if (!holder) holder = Templates::Instantiate("ui/ToastHolder", &World::The().Kept());
  Ref<Object> view = toastPool.Get(true);
  if (!view) {
    view = Templates::Instantiate("ui/Toast", holder.Get());
    // A new view is entered as in use, so that backToCache can return it like a reused one.
    toastPool.AddInUse(view);
  }
  view->SetParent(holder.Get());  // as the last one, so that the newest covers the others
  view->Get<Toast>()->showToast(*this, text, std::move(onDone));
}

void Toast::showToast(IToastCache& cache, const std::string& text, std::function<void()> done) {
  owner = &cache;
  infoText = text;
  onDone = std::move(done);
  if (!label) label = Owner().InChildren<Label>(true);
  label->SetText(text);

  constexpr float way = 50, time = 2.5f, fadeTime = 0.35f, springTime = 0.25f;
  Group& whole = Owner().GetOrAdd<Group>();
  // A reused view comes back faded out and moved up, so its tweens are stopped and position, scale
  // and opacity set anew.
  Tweens::Stop(Owner());
  Tweens::Stop(whole);
  Owner().position = Vec2(0, startPosition);
  Owner().scale = {0.7f, 0.7f};
  whole.opacity = 1;
  ScaleTo(Owner(), 1, springTime).With(Ease::outBack).Unscaled();
  // Starts after 2.5 - 0.35 = 2.15 s and so ends together with the rise.
  FadeTo(whole, 0, fadeTime).After(time - fadeTime).Unscaled();
  MoveYTo(Owner(), startPosition + way, time).With(Ease::outQuad).Unscaled().Ended(this, &Toast::OnComplete);
}

void Toast::OnComplete() {
  Owner().SetActive(false);
  owner->backToCache(Owner());
  // onDone is emptied before the call: the callback may show another toast that takes this same
  // view and stores its own.
  if (auto done = std::exchange(onDone, {})) done();
}

}  // namespace quorvel
