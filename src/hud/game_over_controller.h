// The panel of a lost song. It is dark but for one lamp, and the player's singer comes into its light to
// explain himself.
#pragma once
#include "core/sounds/play_sound.h"
#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "stage/character.h"

namespace quorvel {

class GameOverController : public Component {
 public:
  void OnClickNextBtn();
  void Confirm();  // the player has decided how to go on

  Ref<Animator> animator;  // of a stage that shows the end in a way of its own

 private:
  void Enabled() override;
  void ComeIn(const Character& singer);
  void StandAsOnStage(const Character& singer);
  void GoOn();

  std::vector<Ref<Object>> listGameOverObject;  // all that such a stage does without
  Ref<Figure> charSprite;
  Ref<Object> btnNext;
  Ref<Label> excuse;
  Ref<GameOverSubstate> sounds;

  FIELDS(GameOverController, Component, listGameOverObject, charSprite, btnNext, excuse, sounds)
};

}  // namespace quorvel
