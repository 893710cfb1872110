#include "stage/animation_triggers.h"

#include "core/random_utils.h"
#include "core/values/setting_controller.h"
#include "engine/motion/tween.h"
#include "stage/action_text.h"

namespace quorvel {

REGISTER(AnimationClipTrigger)
REGISTER(AnimationTrigger)
REGISTER(AnimationTick)
REGISTER(AnimationController, PlayAnimation, PlayRandomAnimation)
REGISTER(SceneObjectAnimation, SetLogicTrigger, RotateObject, RotateObjectByValue)

void AnimationClipTrigger::Trigger() {
  for (auto& animator : RandomUtils::SomeOrAll(animations, numAnimationRandom))
    if (animator) animator->Play(std::string(animator->State()));
}

void AnimationTrigger::Trigger() {
  if (triggerName.find("flash") != triggerName.npos && !SettingController::isFlashLightEnable) return;
  for (auto& animator : animators)
    if (animator) animator->SetTrigger(triggerName);
}

void AnimationController::PlayAnimation(AnimationClipPtr clip) {
  auto animator = Owner().Get<Animator>();
  if (animator && clip) animator->Play(clip->name);
}

void AnimationController::PlayRandomAnimation() {
  if (!animationClips.empty()) PlayAnimation(RandomUtils::PickRandom(animationClips));
}

// ---- turning ----

static float TurnOf(const Object* object) {  // in the world
  float turn = 0;
  for (; object; object = object->Parent()) turn += object->rotation;
  return turn;
}

void SceneObjectAnimation::RotateObject(const std::string& to) { Turn(to, false); }
void SceneObjectAnimation::RotateObjectByValue(const std::string& by) { Turn(by, true); }

void SceneObjectAnimation::Turn(const std::string& text, bool isMore) {
  const ActionText fields(text, "x,y,z:seconds:times");
  const float degrees = fields.Vector(0).z, seconds = fields.Number(1);
  const int times = fields.Whole(2);
  Object& object = Owner();
  Tweens::Stop(object);
  Sequence(object)
      .Then(isMore ? TurnBy(object, degrees, seconds)
                   : TurnTo(object, degrees - TurnOf(object.Parent()), seconds))
      .Call([this] {
        if (whenTurned) whenTurned->Trigger();
      })
      .Loop(times == 0 ? 1 : times);
}

}  // namespace quorvel
