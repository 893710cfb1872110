#include "particles.h"

#include <algorithm>
#include <utility>

#include "engine/motion/clip.h"
#include "engine/objects/players_time.h"

namespace engine {

REGISTER(Particles, Play, Stop, Clear)

// Nobody can tell more of them apart, and drawing them would hold up the game.
static constexpr int most = 20'000;
static int everywhere = 0;  // alive now, whoever sent them out
static int births = 0;      // that this frame may still bring
static std::uint64_t birthFrame = 0;

void Particles::Enabled() {
  Motion::The().Join(particles, *this);
  random_.Seed(Dice().Next());
  if (playsAtOnce) Play();
}
void Particles::Disabled() {
  Motion::Leave(particles, *this);
  Stop();
  Clear();
}

void Particles::Play() {
  playing_ = true;
  time_ = owed_ = 0;
  particles_.reserve(std::size_t(std::clamp(Room(), 0, 500)));  // the usual limit
  place_ = inWorld ? Owner().WorldPlacement() : Placement();
}
void Particles::Stop() { playing_ = false; }
void Particles::Clear() {
  everywhere -= Alive();
  particles_.clear();
}
int Particles::Room() const { return std::min(limit - Alive(), most - everywhere); }

void Particles::Move(const Clock& clock) {
  float step = unscaled ? clock.unscaledStep : PlayersTime::StepOf(this);
  if (step <= 0) return;
  for (auto& particle : particles_) Age(particle, step);
  everywhere -=
      int(std::erase_if(particles_, [](auto& particle) { return !(particle.age < particle.life); }));
  if (!playing_) return;
  formerPlace_ = place_;
  if (inWorld) place_ = Owner().WorldPlacement();
  if (std::exchange(birthFrame, clock.frame) != clock.frame) births = most;
  Emit(step);
}

void Particles::Age(Particle& p, float step) const {
  Vec2 before = p.speed;
  p.speed = (p.speed + gravity * step) * std::exp(-drag * step);
  p.at += (before + p.speed) * (step / 2);
  p.turn += p.spin * step;
  p.age += step;
}

// ---- birth ----
// Goes through the frame round by round, so that a long one brings as many as several short ones.
void Particles::Emit(float step) {
  float left = step;
  for (int round = 1; playing_ && left > 0 && births > 0; ++round) {
    bool ends = length > 0 && left >= length - time_;
    float end = ends ? length : time_ + left, part = end - time_;
    EmitUntil(end, left, step);
    if (births == 0 || round > mostRounds) return SayTooOften(Owner().name);
    if (!ends) return;
    left -= part;
    time_ = 0;
    playing_ = loop;
  }
}

// `left` is what remains of the frame: who is born now has lived that long when it is over.
void Particles::EmitUntil(float end, float left, float step) {
  for (auto& burst : bursts)
    if (burst.time >= time_ && burst.time < end)
      for (int i = 0; i < burst.count && births > 0; ++i) Add(left - (burst.time - time_), step);
  float earned = owed_ + (end - time_) * rate;
  for (int i = 1; float(i) <= earned && births > 0; ++i) Add(left - (float(i) - owed_) / rate, step);
  owed_ = earned - std::floor(earned);
  time_ = end;
}

void Particles::Add(float late, float step) {
  --births;
  if (Room() <= 0) return;
  Vec2 from = PlaceInShape();
  float angle = outwards && from.Length() > 0 ? std::atan2(from.y, from.x) : Radians(Pick(direction));
  Vec2 away = Vec2(std::cos(angle), std::sin(angle)) * Pick(speed);

  // An object that moves on leaves them along its way, not in heaps.
  Placement place = place_;
  place.x += (formerPlace_.x - place_.x) * late / step;
  place.y += (formerPlace_.y - place_.y) * late / step;
  Vec2 at = place(from);
  float scale = std::hypot(place.xx, place.xy);
  Particle particle{
      at, place(from + away) - at, 0, Pick(life), Pick(size) * scale, Pick(turn), Pick(spin), 0, color};
  if (!pictures.empty()) particle.picture = std::uint32_t(random_.Int(0, int(pictures.size())));
  Age(particle, late);
  if (!(particle.age < particle.life)) return;
  particles_.push_back(particle);
  ++everywhere;
}

Vec2 Particles::PlaceInShape() {
  if (shape == ParticleShape::point) return {};
  if (shape == ParticleShape::box) return Vec2(random_.Float(-0.5f, 0.5f), random_.Float(-0.5f, 0.5f)) * area;
  float angle = Radians(random_.Float(0, 360));
  float far =
      shape == ParticleShape::rim ? 1 : std::sqrt(random_.Float(0, 1));  // evenly over the whole circle
  return Vec2(std::cos(angle), std::sin(angle)) * area * (far / 2);
}

// ---- looks ----
// The value at a part of a life, between keys in their order; `otherwise` without any.
template <class Keys, class Value>
static Value OverLife(const Keys& keys, float part, Value otherwise, auto time, auto value) {
  if (keys.empty()) return otherwise;
  auto next = std::ranges::find_if(keys, [&](auto& key) { return time(key) > part; });
  if (next == keys.begin()) return value(*next);
  auto& from = *std::prev(next);
  if (next == keys.end()) return value(from);
  return Between(value(from), value(*next), (part - time(from)) / (time(*next) - time(from)));
}

void Particles::Draw(Painter& painter) {
  painter.Glow(glow);
  Placement here = inWorld ? painter.Here().Inverse() : Placement();
  for (auto& p : particles_) {
    float part = p.age / p.life;
    float wide = p.size / 2 *
                 OverLife(
                     sizes, part, 1.f, [](auto& key) { return key.x; }, [](auto& key) { return key.y; });
    Color tint = OverLife(
        colors, part, Color(), [](auto& key) { return key.at; }, [](auto& key) { return key.color; });
    const Picture* picture = p.picture < pictures.size() ? pictures[p.picture].get() : nullptr;
    float high = picture && picture->size.x > 0 ? wide * picture->size.y / picture->size.x : wide;
    float c = std::cos(Radians(p.turn)), s = std::sin(Radians(p.turn));
    Vec2 right(c * wide, s * wide), up(-s * high, c * high);
    Vec2 corners[] = {here(p.at - right - up), here(p.at + right - up), here(p.at + right + up),
                      here(p.at - right + up)};
    painter.Quad(picture ? picture->texture.get() : nullptr, corners,
                 picture ? picture->uv : Rect(0, 0, 1, 1), p.color * tint);
  }
}

}  // namespace engine
