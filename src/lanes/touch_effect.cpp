/*
 * Plays the particles and triggers of a hit and decides when the effect returns to its pool. Play
 * sets an end time; a hold suspends that check until its end sets a new one.
 */
#include "lanes/touch_effect.h"

#include "charts/lanes.h"
#include "engine/objects/clock.h"
#include "engine/objects/random.h"

namespace quorvel {

REGISTER(TouchEffect, Play, Stop)

static void Fire(const TouchEffect::Triggers& triggers, int entry) {
  if (entry >= 0 && entry < std::ssize(triggers) && triggers[std::size_t(entry)])
    triggers[std::size_t(entry)]->Trigger();
}

static void FireOfLane(const TouchEffect::Triggers& triggers, int lane) {
  // With eight entries, lane 2 picks 2 or 6; otherwise the lane is the index, and Fire ignores one
  // that is out of range or empty.
  const bool hasVariants = triggers.size() == 2 * Lanes::count;
  Fire(triggers, Lanes::Of(lane) + (hasVariants ? Lanes::count * Dice().Int(0, 2) : 0));
}

void TouchEffect::Play(int lane) {
  // Clears any hold, so for a long note PlayLongStart must follow Play, not precede it.
  isHeld_ = false;
  StayFor(time);
  if (particle) {
    SetColorId(Lanes::Of(lane));
    particle->Play();
  }
  FireOfLane(listTrigger, lane);
}

void TouchEffect::PlayLongStart(int lane) {
  isHeld_ = true;
  FireOfLane(listTriggerLongStart, lane);
}

// The end is seen as long as the beginning was.
void TouchEffect::PlayLongEnd(int lane) {
  // Without a running hold this does nothing, so a repeated end cannot lengthen the stay.
  if (!isHeld_) return;
  StayFor(time);
  isHeld_ = false;
  FireOfLane(listTriggerLongEnd, lane);
}

void TouchEffect::Stop(int lane) { Fire(listTriggerStop, lane); }

void TouchEffect::SetColorId(int lane) {
  if (particle && lane >= 0 && lane < std::ssize(colorLane)) particle->color = colorLane[std::size_t(lane)];
}

void TouchEffect::SetEffectDirection(bool reversed) {
  if (particle) particle->Owner().scale = {1, reversed ? -1.f : 1.f};
}

void TouchEffect::StayFor(float seconds) { end_ = Time().now + seconds; }

void TouchEffect::Frame() {
  if (pool && !isHeld_ && Time().now >= end_) pool->ReturnAndSetActive(Owner(), false);
}

}  // namespace quorvel
