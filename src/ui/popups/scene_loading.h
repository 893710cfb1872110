// The full-screen overlay between two scenes.
#pragma once
#include "engine/widgets/button.h"
#include "ui/popups/loading_progress.h"
#include "ui/popups/shared_view.h"

namespace engine {
class Label;
}

namespace quorvel {

// Whoever changes the scene shows it; the next scene ends it. Its percentage creeps towards 99 by itself, and
// a load that takes long offers a way out.
class SceneLoading : public SharedView<SceneLoading> {
 public:
  static constexpr const char* path = "ui/SceneLoadingCanvas";

  void StartLoading();
  void EndLoading();
  void ShowCustomLoadingText(const std::string& text);  // instead of the percentage
  void ShowCustomLoadingTextWithSkipButton(const std::string& text, std::function<void()> onSkip,
                                           bool endOnSkip);
  void OnClickSkip();
  // Until all of this is done. False: the player did not want to wait, and it has ended.
  Answer<bool> WaitFor(std::vector<RoutineHandle> work);
  void OnBack();
  void LetTapsThrough();  // to the scene below, which answers them already; until the next load
  bool IsLoading() const { return content && content->IsActive(); }
  static bool IsShown() { return Exists() && Instance().IsLoading(); }

  Event<> onHide;  // when it begins to hide

 private:
  void Started() override { ShowProgress(); }
  void Frame() override;
  void ShowProgress();
  void OfferSkip();
  Routine Hide();

  Ref<Label> loadingText;
  Ref<Object> bg, content;
  float animTime = 0.2f;  // of hiding
  Ref<Image> loadingImage;
  std::vector<PicturePtr> loadingSprites;
  Ref<Button> btnSkip;
  float skipDelay = 10;

  std::function<void()> OnSkip;
  bool endOnSkip = true;
  LoadingProgress progress;
  float loadingTime = 0;
  bool isSkipShown = false, isCustomText = false, isCancelled = false, mayCancel = false;

  FIELDS(SceneLoading, Component, loadingText, bg, content, onHide, animTime, loadingImage, loadingSprites,
         btnSkip, skipDelay)
};

}  // namespace quorvel
