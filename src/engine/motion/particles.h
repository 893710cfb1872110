// Sparks, dust, confetti: many small pictures that fly and fade by a few numbers. All of it is data:
//
//   {"type": "Particles", "pictures": ["@notes/splash/spark"], "rate": 0, "bursts": [[0, 24]], "loop": false,
//    "speed": [3, 8], "gravity": [0, -12], "life": [0.3, 0.6], "size": [0.2, 0.5],
//    "sizes": [[0, 0.4], [0.2, 1], [1, 0]], "colors": [[0, "#FFFFFF"], [1, "#FFD04000"]], "glow": true}
//
// Lengths are those of the object's own space.
#pragma once
#include "engine/draw/painter.h"
#include "engine/motion/motion.h"
#include "engine/objects/random.h"

namespace engine {

ENUM(ParticleShape, point, circle, rim, box)

struct Range : Record {  // each particle takes a value between the two
  float from = 0, to = 0;
  constexpr Range(float from, float to) : from(from), to(to) {}
  FIELDS(Range, Record, from, to)
};
struct ParticleBurst : Record {
  float time = 0;
  int count = 10;
  FIELDS(ParticleBurst, Record, time, count)
};
struct ParticleColor : Record {
  float at = 0;  // 0 birth, 1 death
  Color color;
  FIELDS(ParticleColor, Record, at, color)
};

class Particles : public Visual, public Moving {
 public:
  // When they come: over `length` seconds, again and again if it loops.
  bool playsAtOnce = true;
  float length = 1;
  bool loop = true;
  float rate = 10;  // a second
  std::vector<ParticleBurst> bursts;
  int limit = 500;  // alive at the same time; all together have a limit, too

  // Where and how they start.
  ParticleShape shape = ParticleShape::point;
  Vec2 area{1, 1};                   // of a circle, its rim or a box: the whole width and height
  Range direction{0, 360};           // degrees from the right, counterclockwise
  bool outwards = false;             // away from the middle of the shape instead
  Range speed{1, 2};                 // a second
  Range life{0.5f, 1};               // seconds
  Range size{0.2f, 0.2f};            // the width
  Range turn{0, 0};                  // degrees
  std::vector<PicturePtr> pictures;  // each takes one of them
  Color color;                       // of those that start from now on

  // How they go on.
  Vec2 gravity;
  float drag = 0;                     // 1 takes about two thirds of the speed in a second
  Range spin{0, 0};                   // degrees a second
  std::vector<Vec2> sizes;            // parts of the size over life: [[0, 0], [0.2, 1], [1, 0]]
  std::vector<ParticleColor> colors;  // over life
  bool inWorld = false;               // they stay behind when the object moves on
  bool glow = false;                  // adds light instead of covering
  bool unscaled = false;              // goes on while the game is paused

  void Play();   // from the start; those alive live on
  void Stop();   // no new ones
  void Clear();  // and none of the old
  bool IsPlaying() const { return playing_; }
  int Alive() const { return int(particles_.size()); }

 private:
  struct Particle {
    Vec2 at, speed;
    float age, life, size, turn, spin;
    std::uint32_t picture;
    Color color;
  };
  void Enabled() override;
  void Disabled() override;
  void Move(const Clock& clock) override;
  void Draw(Painter& painter) override;

  int Room() const;
  void Emit(float step);
  void EmitUntil(float end, float left, float step);
  void Add(float late, float step);
  Vec2 PlaceInShape();
  void Age(Particle& particle, float step) const;
  float Pick(const Range& range) { return random_.Float(range.from, range.to); }

  std::vector<Particle> particles_;
  Random random_;
  bool playing_ = false;
  float time_ = 0;                 // of this round
  float owed_ = 0;                 // parts of a particle that the rate has earned
  Placement place_, formerPlace_;  // of the object in the space that they fly in

  FIELDS(Particles, Visual, playsAtOnce, length, loop, rate, bursts, limit, shape, area, direction, outwards,
         speed, life, size, turn, pictures, color, gravity, drag, spin, sizes, colors, inWorld, glow,
         unscaled)
};

}  // namespace engine
