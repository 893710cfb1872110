// The scene after a song. It shows how the song went and carries out what the player chooses then.
#pragma once
#include "ui/scene_controller.h"

namespace quorvel {

class GameResultSceneController : public SceneController {
 public:
  static inline Ref<GameResultSceneController> ins;

  // ---- ways on. The first one that is taken counts ----
  void OnBtnNextClick();
  void OnBtnHomeClick();
  void ReplayLevel();

 protected:
  void Created() override;
  void Started() override;
  virtual void OnResultSceneStarted();
  virtual void NextLevel();
  virtual void StartLoadNextLevel();  // in the background, while the overlay appears

 private:
  bool Leave();  // false: the player has chosen already
  void CompleteWeek();
  Routine GoHome();
  Routine Replay();

  Ref<Object> gGameResult;

  bool hasLeft = false;

  FIELDS(GameResultSceneController, SceneController, gGameResult)
};

}  // namespace quorvel
