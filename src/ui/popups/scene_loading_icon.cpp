/*
 * Pops small images up one after another over a scene change and shrinks them away at the end.
 * StartLoading and EndLoading stop the routine that is running and start their own, ShowIcons or
 * HideIcons, so the two never work on the images together. Both spread the images over animTime,
 * and taps can pop single ones through OnClick.
 */
#include "ui/popups/scene_loading_icon.h"

#include "core/debug_log.h"
#include "core/sounds/audio_manager2.h"
#include "engine/motion/tween.h"
#include "ui/popups/loading_progress.h"

namespace quorvel {

REGISTER(SceneLoadingIcon, StartLoading, EndLoading, OnClick)

template <class T>
static void Shuffle(std::vector<T>& all) {
  // Fisher-Yates: each place, from the last down, swaps with one at or before it. Int leaves out
  // its upper bound, so last + 1 lets an element stay where it is.
  for (int last = int(all.size()) - 1; last > 0; --last) std::swap(all[last], all[Dice().Int(0, last + 1)]);
}

void SceneLoadingIcon::StartLoading() {
  StopRoutines();  // the end of an earlier load must not hide this one
  bg->SetActive(true);
  content->SetActive(true);
  // ShowIcons switches them on in turn, and HideIcons can tell by this which ones never had
  // theirs.
  for (auto& icon : loadingImage) icon->Owner().SetActive(false);
  DebugLog::Log("On show sceneloadingIcon");
  onShow();
  Run(ShowIcons());
}

void SceneLoadingIcon::EndLoading() {
  if (!bg->IsActive()) return;
  DebugLog::Log("On hide sceneloadingIcon");
  onHide();
  StopRoutines();
  Run(HideIcons());
}

Routine SceneLoadingIcon::ShowIcons() {
  Shuffle(loadingImage);
  Shuffle(loadingSprites);
  for (std::size_t i = 0; i < loadingImage.size(); ++i) {
    Image& icon = *loadingImage[i];
    Object& object = icon.Owner();
    Tweens::Stop(object);
    // Sprites repeat when there are fewer of them than images: with 3 sprites, 5 images get 0, 1,
    // 2, 0, 1.
    if (!loadingSprites.empty()) icon.picture = loadingSprites[i % loadingSprites.size()];
    object.rotation = float(Dice().Int(-15, 16));
    object.scale = {0, 0};
    object.SetActive(true);
    // Last among its siblings, so that it covers those that came earlier.
    object.SetSiblingIndex(int(object.Parent()->Children().size()) - 1);
    ScaleTo(object, scaleTo, iconAnimTime).With(Ease::outBack).Unscaled();
    PlayRandomSound();
    // With animTime 0.2 and 10 images this is 0.02 s, shorter than the 0.05 s an icon takes to
    // grow, so neighbours overlap.
    co_await RealSeconds(TimeOfOne());
  }
}

Routine SceneLoadingIcon::HideIcons() {
  for (std::size_t i = 0; i < loadingImage.size(); ++i) {
    // When loading ends before ShowIcons is through, the remaining images cost neither a sound nor
    // a wait.
    if (!loadingImage[i]->Owner().IsActive()) continue;
    Pop(*loadingImage[i]);
    co_await RealSeconds(TimeOfOne());
  }
  bg->SetActive(false);
  content->SetActive(false);
}

void SceneLoadingIcon::OnClick() {
  onBtnClick();
  if (loadingImage.empty()) return LogWarning("SceneLoadingIcon: loadingImage is null or empty");
  std::vector<Ref<Image>> shown;
  for (auto& icon : loadingImage)
    if (icon->Owner().IsActive() && icon->Owner().scale.x > 0) shown.push_back(icon);
  if (shown.empty()) return LogWarning("SceneLoadingIcon: No active image found to animate");
  Pop(*shown[Dice().Int(0, int(shown.size()))]);
}

void SceneLoadingIcon::Pop(Image& icon) {
  Tweens::Stop(icon.Owner());
  ScaleTo(icon.Owner(), 0, iconAnimTime).With(Ease::inBack).Unscaled();
  PlayRandomSound();
}

void SceneLoadingIcon::PlayRandomSound() {
  if (!soundFxIcons.empty()) AudioManager2::Instance().PlaySFX(PickButLast(soundFxIcons));
}

}  // namespace quorvel
