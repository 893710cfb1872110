// The ways out of a song: on to the next one, once more, back to the one before, and home. The first one that
// is taken counts, also that of a paused song: they wait in real time.
#pragma once
#include "catalogue/play.h"
#include "engine/objects/scene.h"

namespace quorvel {

class GameController;
class SceneController;

class Leaving {
 public:
  explicit Leaving(GameController& game) : game_(game) {}

  void NextLevel();
  void ReplayLevel();
  void PreviousLevel();
  void GoToHome();

  void StartLoadNextLevel();  // in the background; it comes when the way is clear
  void ReloadScene();         // at once
  Routine LoadMenuSceneAfterAds();

  static void GoOnWith(SceneController& scene, const Play& next);  // from a song or from its result

  Ref<SceneLoad> pendingSceneLoad;

 private:
  void CountLoss();
  void SingAnew(const SongPtr& song);  // which is the present one now; none: home
  Routine ShowAdsAndReload();

  GameController& game_;
  bool hasLeft_ = false;
};

}  // namespace quorvel
