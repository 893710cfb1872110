// A cut-out figure: a character, or a stage of paper layers. Its foot stands on the object's position, the
// object's scale mirrors it and its colour tints it.
#pragma once
#include "engine/draw/painter.h"
#include "engine/motion/motion.h"
#include "engine/motion/rig.h"
#include "engine/motion/spring.h"

namespace engine {

class Figure : public Tinted, public Moving {
 public:
  using ClipPtr = std::shared_ptr<const Rig::Clip>;
  // The time to come over from one clip to the next. Short enough that a note feels hit.
  static constexpr float quickly = 0.05f;

  RigPtr rig;                 // may be replaced at any time
  std::string clip = "Idle";  // what it plays when it appears
  float speed = 1;
  bool unscaled = false;           // moves on while the game is paused
  Event<const std::string&> told;  // the named events of its clips

  // From its start. The figure comes over from whatever it was doing.
  void Play(const std::string& clip);
  bool Has(const std::string& clip) const { return rig && rig->FindClip(clip); }
  const ClipPtr& Playing() const { return playing_; }

  // Lays a pose on top of all that plays, from 0 (not at all) to 1, until told otherwise.
  void Blend(std::string_view pose, float weight);

  // Becomes a still of another one, as that stands now, until it is switched off.
  void StandLike(const Figure& other);

  Rect Area(float pixel) const override;  // of its body at rest, however it moves

  // For a state machine, which keeps the time of the clip itself.
  void Begin(ClipPtr clip, float comingOver);
  void Hold(double time);

 private:
  struct Swing {  // the tip of a part that lags behind
    Spring x, y;
    Vec2 target;
    bool started = false;
  };

  void Enabled() override;
  void Disabled() override;
  void Move(const Clock& clock) override;
  void Draw(Painter& painter) override;

  void TakeRig();
  void PlayOn(float step);
  void TakePose(float step);
  void Blink(float step);
  void PlaceParts(float step);
  Placement Swung(std::size_t bone, const Placement& firm, float step);
  Vec2 Strayed(const Painter& painter) const;

  RigPtr taken_;  // the one that all of this belongs to
  ClipPtr playing_;
  double time_ = 0;
  bool held_ = false;
  float comingOver_ = 0, comeOver_ = 0;  // the time it takes, and what of it is behind
  Rig::Stance clipPose_, formerPose_, pose_, layer_;
  std::vector<double> alwaysTimes_;
  std::vector<float> weights_;  // of the poses laid on top
  float untilBlink_ = 0;
  struct Placed {
    Placement at;
    bool shown = true;
  };
  std::vector<Placed> parts_;  // by bone
  std::vector<Swing> swings_;

  FIELDS(Figure, Tinted, rig, clip, speed, unscaled, told)
};

}  // namespace engine
