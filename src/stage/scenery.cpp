#include "stage/scenery.h"

#include <algorithm>

#include "core/values/setting_controller.h"
#include "engine/objects/log.h"
#include "stage/action_text.h"
#include "stage/shakes.h"

namespace quorvel {

REGISTER(Scenery, Feel, Pose, Lean)

void Scenery::Started() {
  for (auto& pose : beginsIn) {
    laid_[pose].weight = 1;
    figure->Blend(pose, 1);
  }
}

void Scenery::Tick(int) {
  if (figure) figure->Play("Beat");
}

void Scenery::Feel(float mood) {
  if (turn_) turn_->Stop();
  turn_ = Change(this, mood_, mood, turnTime, [this](float now) { Show(now); }).With(Ease::inOutSine);
}

void Scenery::Show(float mood) {
  mood_ = mood;
  figure->Blend("good", std::max(mood, 0.f));
  figure->Blend("bad", std::max(-mood, 0.f));
}

void Scenery::Pose(const std::string& text) {
  const ActionText fields(text, "pose:weight:seconds");
  for (auto& scenery : Owner().AllInChildren<Scenery>())
    if (scenery->figure) scenery->Lay(fields.Field(0), fields.Number(1, 1), fields.Number(2, 0));
}

void Scenery::Lay(const std::string& pose, float weight, float seconds) {
  if (!figure->rig || !figure->rig->FindPose(pose))
    return LogWarning(Owner().name + " has no pose " + pose + ". It stays as it is");
  Laid& laid = laid_[pose];
  if (laid.way) laid.way->Stop();
  if (seconds <= 0) laid.weight = weight;  // at once, so that the next call can start from there
  laid.way = Change(this, laid.weight, weight, seconds, [this, pose, &laid](float now) {
               laid.weight = now;
               figure->Blend(pose, now);
             }).With(Ease::inOutSine);
}

// Its zoom hides the edges, and neither is seen by players who want a still camera.
void Scenery::Lean(const std::string& text) {
  if (!SettingController::IsCameraEffectEnable) return;
  const ActionText fields(text, "degrees:seconds");
  Tweens::Finish(ShakeOf(Owner(), Trembling::turn));  // it would end as it leant before
  Tweens::Stop(leaning);
  TurnTo(Owner(), fields.Number(0, 0), fields.Number(1, 0)).With(Ease::inOutSine).Named(leaning);
}

void Scenery::StandStraight() {
  Tweens::Stop(leaning);
  Owner().rotation = 0;
}

}  // namespace quorvel
