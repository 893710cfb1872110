// The overlay for waits on the network or an ad: a dark glass over the screen that is still there.
#pragma once
#include "engine/widgets/image.h"
#include "ui/popups/loading_progress.h"
#include "ui/popups/shared_view.h"

namespace engine {
class Label;
}

namespace quorvel {

// It removes itself when it has ended; the next wait gets a new one.
class AlphaLoading : public SharedView<AlphaLoading> {
 public:
  static constexpr const char* path = "ui/AlphaLoadingCanvas";

  void StartLoading(float duration);
  void EndLoading(float duration);
  void ShowCustomLoadingText(const std::string& text);

 private:
  void Created() override;
  void Frame() override;
  void ShowProgress();
  void Hold(bool on);
  Routine End(float duration);

  int maxTimeDestroy = 999999;  // seconds after which it ends by itself
  Ref<Label> loadingText;
  Ref<Image> bg;
  LoadingProgress progress;
  float elapsed = 0;
  bool isCustomText = false, isEnding = false;

  FIELDS(AlphaLoading, Component, maxTimeDestroy, loadingText, bg)
};

}  // namespace quorvel
