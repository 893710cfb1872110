// Animations of a stage that others start: triggers, the beat, and clips that call for them.
#pragma once
#include "core/do_trigger.h"
#include "core/time/beat_tick_receiver.h"
#include "engine/motion/animator.h"

namespace quorvel {

// Plays what these animators show once more, from its start.
class AnimationClipTrigger : public DoTrigger {
 public:
  void Trigger() override;

  std::vector<Ref<Animator>> animations;
  int numAnimationRandom = 0;  // so many of them, by chance; 0: all

  FIELDS(AnimationClipTrigger, DoTrigger, animations, numAnimationRandom)
};

// Sets a trigger of state machines. One whose name speaks of a flash rests where players want none.
class AnimationTrigger : public DoTrigger {
 public:
  void Trigger() override;

  std::vector<Ref<Animator>> animators;
  std::string triggerName;

  FIELDS(AnimationTrigger, DoTrigger, animators, triggerName)
};

// The same with every beat. Its object stands in the stage's `listTick`.
class AnimationTick : public AnimationTrigger, public BeatTickReceiver {
 public:
  void Tick(int) override { Trigger(); }

  FIELDS(AnimationTick, AnimationTrigger)
};

// Plays the state that is named like a clip: {"do": "AnimationController.PlayAnimation", "with":
// "@gate/Open"}
class AnimationController : public Component {
 public:
  void PlayAnimation(AnimationClipPtr clip);
  void PlayRandomAnimation();

  std::vector<AnimationClipPtr> animationClips;

  FIELDS(AnimationController, Component, animationClips)
};

// Turns its object, so many times: "0,0,90:0.5:1" are angles in degrees, seconds, and how often.
class SceneObjectAnimation : public Component {
 public:
  void SetLogicTrigger(Ref<DoTrigger> trigger) { whenTurned = trigger; }  // fired after each time
  void RotateObject(const std::string& to);
  void RotateObjectByValue(const std::string& by);

 private:
  void Turn(const std::string& text, bool isMore);

  Ref<DoTrigger> whenTurned;

  FIELDS(SceneObjectAnimation, Component, whenTurned)
};

}  // namespace quorvel
