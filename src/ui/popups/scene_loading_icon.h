// The overlay on the way from a song back to the menus: small pictures pop up all over the screen.
#pragma once
#include "engine/media/clip.h"
#include "engine/widgets/image.h"
#include "ui/popups/shared_view.h"

namespace quorvel {

class SceneLoadingIcon : public SharedView<SceneLoadingIcon> {
 public:
  static constexpr const char* path = "ui/SceneLoadingCanvasIcon";

  void StartLoading();
  void EndLoading();
  void OnClick();  // pops one of the pictures, for impatient fingers
  float AnimTime() const { return animTime; }

  Event<> onShow, onHide, onBtnClick;

 private:
  Routine ShowIcons();
  Routine HideIcons();
  void Pop(Image& icon);
  void PlayRandomSound();
  float TimeOfOne() const { return animTime / float(std::max<std::size_t>(loadingImage.size(), 1)); }

  Ref<Object> bg, content;
  float animTime = 0.2f;       // until all have appeared or gone
  float iconAnimTime = 0.05f;  // of one
  float scaleTo = 1;
  std::vector<Ref<Image>> loadingImage;
  std::vector<PicturePtr> loadingSprites;
  std::vector<ClipPtr> soundFxIcons;

  FIELDS(SceneLoadingIcon, Component, bg, content, onShow, onHide, onBtnClick, animTime, iconAnimTime,
         scaleTo, loadingImage, loadingSprites, soundFxIcons)
};

}  // namespace quorvel
