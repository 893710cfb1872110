#include "stage/scenery.h"

#include <algorithm>
#include <cmath>

#include "core/values/setting_controller.h"
#include "engine/objects/log.h"
#include "stage/action_text.h"
#include "stage/shakes.h"

namespace quorvel {

REGISTER(Scenery, Feel, Pose, Lean)

static std::string Unlit(int lamp) { return "unlit" + std::to_string(lamp); }

void Scenery::Created() {
  while (figure && Has(Unlit(lamps_ + 1))) ++lamps_;
  burning_ = float(lamps_);
}

void Scenery::Tick(int) {
  if (figure) figure->Play("Beat");
}

void Scenery::Feel(float mood) {
  if (turn_) turn_->Stop();
  turn_ = Change(this, mood_, mood, turnTime, [this](float now) { Show(now); }).With(Ease::inOutSine);
}

// Nobody comes out to watch in the dark.
void Scenery::Show(float mood) {
  mood_ = mood;
  figure->Blend("good", std::max(mood, 0.f) * Lit());
  figure->Blend("bad", std::max(-mood, 0.f));
}

bool Scenery::Has(const std::string& pose) const { return figure->rig && figure->rig->FindPose(pose); }

void Scenery::Light(float share, bool isLastAllowed) {
  const int most = isLastAllowed ? lamps_ : std::max(lamps_ - 1, 1);
  const int wanted = std::min(int(std::ceil(share * float(lamps_))), most);
  if (lamps_ == 0 || wanted_ == wanted) return;
  if (lighting_) lighting_->Stop();
  const float seconds = wanted_ ? 0.5f + 0.15f * std::abs(float(wanted) - burning_) : 0;
  wanted_ = wanted;
  lighting_ = Change(this, burning_, float(wanted), seconds, [this](float now) { ShowLamps(now); });
}

void Scenery::ShowLamps(float burning) {
  burning_ = burning;
  for (int lamp = 1; lamp <= lamps_; ++lamp) {
    laid_[Unlit(lamp)].unlit = std::clamp(float(lamp) - burning, 0.f, 1.f);
    Blend(Unlit(lamp));
  }
  const auto mix = [day = Lit()](float dark) { return dark + (1 - dark) * day; };
  figure->color = {mix(night.r), mix(night.g), mix(night.b)};
  Show(mood_);
}

void Scenery::Cheer(bool isInRow) {
  if (isInRow != std::exchange(isInRow_, isInRow) && Has("row")) Lay("row", isInRow ? 1.f : 0.f, 0.8f);
}

void Scenery::Pose(const std::string& text) {
  const ActionText fields(text, "pose:weight:seconds");
  for (auto& scenery : Owner().AllInChildren<Scenery>())
    if (scenery->figure) scenery->Lay(fields.Field(0), fields.Number(1, 1), fields.Number(2, 0));
}

void Scenery::Lay(const std::string& pose, float weight, float seconds) {
  if (!Has(pose)) return LogWarning(Owner().name + " has no pose " + pose + ". It stays as it is");
  Laid& laid = laid_[pose];
  if (laid.way) laid.way->Stop();
  if (seconds <= 0) laid.weight = weight;  // at once, so that the next call can start from there
  laid.way = Change(this, laid.weight, weight, seconds, [this, pose, &laid](float now) {
               laid.weight = now;
               Blend(pose);
             }).With(Ease::inOutSine);
}

void Scenery::Blend(const std::string& pose) {
  const Laid& laid = laid_[pose];
  figure->Blend(pose, laid.unlit > 0 ? std::max(laid.weight, laid.unlit) : laid.weight);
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
