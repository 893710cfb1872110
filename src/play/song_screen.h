// What a song tells the interface around it: the countdown, the score line, the offers after a death. The
// scene's own interface derives from it.
#pragma once
#include "engine/motion/animator.h"
#include "engine/objects/object.h"

namespace quorvel {
using namespace engine;

class SongScreen : public Component {
 public:
  virtual void StartAnimation() {}   // before and after play only the stage is seen, with a way to skip
  virtual void EndAnimation() {}     // all that is needed to play comes back
  virtual void StartLessons() {}     // of the first song
  virtual void StartGameCount() {}   // ready, set, go
  virtual void UpdateScoreInfo() {}  // something that is shown has changed
  virtual Ref<Object> HudContainer() const { return nullptr; }  // all that jumps with the music
  virtual void ShowChat(const std::string& /*speaker*/, const std::string& /*text*/) {}
  virtual void ReplacePart(Object& /*part*/, Object& /*by*/) {}  // a stage brings its own

  // These answer false when they have nothing to show; the game then goes on by itself.
  // What took the last of the player's health.
  virtual bool PreGameOver(std::function<void()> /*onFinish*/) { return false; }
  // Leads to CheckAndShowRevivalPopup.
  virtual bool ShowGameOverScreen(Ref<Animator> /*custom*/) { return false; }
  // Leads to Revival or gameOver.
  virtual bool ShowReplayScreen() { return false; }

  virtual void ShowWeekClearScreen() {}  // where a scene shows the result itself; leads on

  FIELDS(SongScreen, Component)
};

}  // namespace quorvel
