#include "figure.h"

#include <algorithm>

#include "engine/objects/log.h"
#include "engine/objects/players_time.h"
#include "engine/objects/random.h"

namespace engine {

REGISTER(Figure, Play)

void Figure::Enabled() {
  Motion::The().Join(figure, *this);
  if (!playing_ || !held_) taken_ = nullptr;  // it appears anew, with its first clip
  TakeRig();
  TakePose(0);
  PlaceParts(0);
}
void Figure::Disabled() { Motion::Leave(figure, *this); }

void Figure::TakeRig() {
  if (taken_ == rig) return;
  taken_ = rig;
  playing_ = nullptr;
  held_ = false;
  if (!rig) return;
  clipPose_ = formerPose_ = pose_ = layer_ = Rig::Stance(*rig);
  parts_.assign(rig->bones.size(), {});
  swings_.assign(rig->bones.size(), {});
  weights_.assign(rig->poses.size(), 0);
  alwaysTimes_.clear();
  for (auto* clip : rig->always)
    alwaysTimes_.push_back(Dice().Float(0, clip->length));  // no two breathe alike
  untilBlink_ = Dice().Float(rig->blink.shortest, rig->blink.longest);
  if (auto first = rig->FindClip(clip)) Begin(first, 0);
}

// ---- what it plays ----
void Figure::Play(const std::string& name) {
  TakeRig();
  auto found = rig ? rig->FindClip(name) : nullptr;
  if (!found) return LogWarning(Owner().name + " has no clip " + name + " to play");
  held_ = false;
  Begin(found, quickly);
}

void Figure::Begin(ClipPtr clip, float comingOver) {
  if (clip->rig != rig.get()) rig = {clip, clip->rig};  // the clip of another figure brings its looks along
  TakeRig();
  std::swap(formerPose_, clipPose_);
  playing_ = std::move(clip);
  time_ = 0;
  comeOver_ = 0;
  comingOver_ = comingOver;
}

void Figure::Hold(double time) {
  held_ = true;
  time_ = time;
}

void Figure::Blend(std::string_view name, float weight) {
  TakeRig();
  const Rig::Pose* pose = rig ? rig->FindPose(name) : nullptr;
  if (!pose) return LogWarning(Owner().name + " has no pose " + std::string(name) + " to blend");
  weights_[pose - rig->poses.data()] = weight;
}

void Figure::StandLike(const Figure& other) {
  Motion::Leave(figure, *this);
  rig = taken_ = other.taken_;
  pose_ = other.pose_;
  parts_ = other.parts_;
}

void Figure::Move(const Clock& clock) {
  TakeRig();
  if (!rig) return;
  float step = (unscaled ? clock.unscaledStep : PlayersTime::StepOf(this)) * speed;
  PlayOn(step);
  TakePose(step);
  PlaceParts(step);
}

// Goes on through the clips that follow each other, also when a long frame passes several.
void Figure::PlayOn(float step) {
  for (int clips = 0; playing_ && !held_ && step > 0 && clips < 8; ++clips) {
    ClipPtr clip = playing_;
    double from = time_, to = clip->After(from, step);
    time_ = to;
    auto goesOn = [&] {
      return playing_ == clip && time_ == to;
    };  // a listener may have played something else
    clip->Pass(from, to, [&](const AnimationClip::Event& event) {
      told(event.name);
      return goesOn();
    });
    if (!goesOn() || clip->loop || to < clip->length || clip->next.empty()) return;
    step -= float(to - from);
    Play(clip->next);
  }
}

// ---- how it holds itself ----
void Figure::TakePose(float step) {
  if (!rig) return;
  if (playing_) rig->Sample(*playing_, time_, clipPose_);
  comeOver_ += step;
  if (comeOver_ < comingOver_)
    clipPose_.Approach(formerPose_, 1 - Eased(Ease::outQuad, comeOver_ / comingOver_));

  pose_ = clipPose_;
  for (std::size_t i = 0; i < alwaysTimes_.size(); ++i) {
    const Rig::Clip& clip = *rig->always[i];
    alwaysTimes_[i] = clip.After(alwaysTimes_[i], step);
    rig->Sample(clip, alwaysTimes_[i], layer_);
    pose_.Add(layer_);
  }
  for (std::size_t i = 0; i < weights_.size(); ++i)
    if (weights_[i] != 0) pose_.Add(rig->poses[i], weights_[i]);
  for (std::size_t slot = 0; slot < pose_.picks.size(); ++slot)
    if (pose_.picks[slot] < 0) pose_.picks[slot] = rig->slots[slot];
  Blink(step);
}

void Figure::Blink(float step) {
  const Rig::Blink& blink = rig->blink;
  if (blink.slot < 0) return;
  untilBlink_ -= step;
  if (untilBlink_ < -blink.length) untilBlink_ = Dice().Float(blink.shortest, blink.longest);
  int& shown = pose_.picks[blink.slot];
  if (untilBlink_ < 0 && shown == rig->slots[blink.slot])
    shown = blink.with;  // laughing eyes stay as they are
}

void Figure::PlaceParts(float step) {
  if (!rig) return;
  for (std::size_t i = 0; i < parts_.size(); ++i) {
    const Rig::Bone& bone = rig->bones[i];
    const Rig::Joint& joint = pose_.joints[i];
    Placed above = bone.parent < 0 ? Placed() : parts_[bone.parent];
    Placement from{1, 0, 0, 1, -bone.pivot.x, -bone.pivot.y};
    Placement held =
        Placement::Of(bone.pivot + Vec2(joint.x, joint.y), joint.turn, {joint.scaleX, joint.scaleY});
    parts_[i].at = Swung(i, above.at * held * from, step);
    parts_[i].shown = above.shown && (bone.slot < 0 || pose_.picks[bone.slot] == int(i));
  }
}

// The tip of the part hangs on a spring at the place where it would be; the part turns towards the tip.
Placement Figure::Swung(std::size_t index, const Placement& firm, float step) {
  const Rig::Bone& bone = rig->bones[index];
  if (bone.stiffness <= 0) return firm;
  Swing& swing = swings_[index];
  Vec2 pivot = firm(bone.pivot), tip = firm(bone.tip);
  if (!swing.started) {
    swing.started = true;
    swing.target = tip;
    swing.x.Rest(tip.x);
    swing.y.Rest(tip.y);
  }
  swing.x.Follow(swing.target.x, tip.x, step, bone.stiffness, bone.damping);
  swing.y.Follow(swing.target.y, tip.y, step, bone.stiffness, bone.damping);
  swing.target = tip;

  Vec2 straight = tip - pivot, swung = Vec2(swing.x.value, swing.y.value) - pivot;
  float angle =
      std::atan2(straight.x * swung.y - straight.y * swung.x, straight.x * swung.x + straight.y * swung.y);
  constexpr float most = 60;  // hair that turns further looks broken
  Placement back{1, 0, 0, 1, -pivot.x, -pivot.y};
  return Placement::Of(pivot, std::clamp(Degrees(angle), -most, most), {1, 1}) * back * firm;
}

// ---- how it looks ----
Rect Figure::Area(float pixel) const {
  if (!rig) return {};
  const Rect& body = rig->body;
  return {body.x * pixel, body.y * pixel, body.width * pixel, body.height * pixel};
}

// A colour lies on a drawing with lamps as night does: whatever shines stays bright.
void Figure::Draw(Painter& painter) {
  if (!taken_) return;
  painter.Use(material);
  const Vec2 strayed = Strayed(painter);
  const float pixel = painter.Pixel();
  for (auto& layer : taken_->layers) {
    const Placed& part = parts_[layer.bone];
    const float opacity = color.a * std::clamp(pose_.joints[layer.bone].opacity, 0.f, 1.f);
    if (!part.shown || opacity == 0) continue;
    Placement at = part.at;
    if (layer.mirror) at = Placement{-1, 0, 0, 1, 2 * *layer.mirror, 0} * at;
    const Vec2 shift = strayed * (1 - taken_->bones[layer.bone].depth) * pixel;
    at = Placement{pixel, 0, 0, pixel, shift.x, shift.y} * at;
    painter.Glow(layer.glow);
    painter.Tiles(taken_->texture.get(), at, layer.area, layer.tiles,
                  (layer.shines ? Color() : color).WithAlpha(opacity));
  }
}

// How far the camera looks beside the middle of the drawing. While it is there, all layers lie as they were
// drawn, and always on a canvas, wherever it shows it. When it moves on, far ones follow it.
Vec2 Figure::Strayed(const Painter& painter) const {
  const bool isOnCanvas = painter.Pixel() == 1;
  if (isOnCanvas) return {};
  return painter.Here().Inverse()(painter.Eye()) * (1 / painter.Pixel()) - taken_->area.Center();
}

}  // namespace engine
