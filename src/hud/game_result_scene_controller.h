// The scene after a song. It shows how the song went and carries out what the player chooses then.
#pragma once
#include "ui/scenes/scene_controller.h"

namespace engine {
class Animator;
}

namespace quorvel {

class GameOverController;

class GameResultSceneController : public SceneController {
 public:
  static inline Ref<GameResultSceneController> ins;

  // ---- ways on. The first one that is taken counts ----
  void OnBtnNextClick();       // the week first, if it is won
  void OnBtnClearWeekClick();  // and then on
  void OnBtnHomeClick();
  void ShowGameOverScreen(Ref<Animator> own);  // of a stage; none: as the panel shows it
  void ReplayLevel();
  void ReplayInPractice();
  // To a closed song. Each ad lets the player sing it once, and the last one opens it for good.
  void WatchAdFor(const Play& closed, void (GameResultSceneController::*goOn)());
  bool HasLeft() const { return hasLeft || isLoadingScene; }

  void AllowActiveScene() override;

 protected:
  void Created() override;
  void Started() override;
  virtual void OnResultSceneStarted();
  virtual void NextLevel();
  virtual void StartLoadNextLevel();  // in the background, while the player still decides

  Play play;  // whose result it is, and which is sung once more

 private:
  bool Leave();  // false: the player has chosen already
  Object& WeekClearScreen() const;
  void ShowWeekClearScreen();
  Routine GoHome();
  Origin WayHome() const;
  Routine LoadGame(std::string scene);
  Routine Activate();

  Ref<Object> gGameResult, gWeekClear, gWeekClearXmas;
  Ref<GameOverController> gGameOver;  // as soon as somebody asks for it

  RoutineHandle loading;
  bool hasLeft = false;

  FIELDS(GameResultSceneController, SceneController, gGameResult, gWeekClear, gWeekClearXmas, gGameOver)
};

}  // namespace quorvel
