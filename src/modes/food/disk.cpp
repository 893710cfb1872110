/*
 * Moves the cover and the dish of one plate and keeps its state, which goes from covered through
 * open to served and back. Created notes where both rest, and the later animations start from
 * those places or return to them. GiveFood ends in Close, while a plate whose song failed to load
 * is closed straight from open.
 */
#include "modes/food/disk.h"

#include "core/sounds/audio_manager2.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(Disk, OnClick)

void Disk::Created() {
  coverRestPosition_ = diskUp->position;
  foodRestPosition_ = sprFood->Owner().position;
  foodRestScale_ = sprFood->Owner().scale;
}

void Disk::OnClick() {
  if (onClick) onClick(*this);
}

// The cover jumps off its plate, turns over for joy and is gone.
void Disk::OpenAnim() {
  state_ = open;
  AudioManager2::Instance().PlaySFX("confirmMenu");
  AudioManager2::Instance().PlaySFX("coverLift");
  const float jump = 0.26f, away = 0.34f;
  Tweens::Finish(diskUp);
  Sequence(diskUp)
      .Then(MoveTo(diskUp, coverRestPosition_ + Vec3(0, 1.1f), jump).With(Ease::outBack))
      .And(TurnTo(diskUp, -16, jump))
      .Then(MoveBy(diskUp, {0.9f, 5}, away).With(Ease::inQuad))
      .And(TurnTo(diskUp, -200, away))
      .Call([cover = diskUp] { cover->SetActive(false); });
}

void Disk::ShowFood() {
  state_ = served;
  AudioManager2::Instance().PlaySFX("foodServed");
  Object& dish = sprFood->Owner();
  sprFood->picture = food.foodImage;
  dish.position = foodRestPosition_;
  dish.scale = {};
  dish.SetActive(true);
  shine->SetActive(true);
  ScaleTo(dish, foodRestScale_, 0.5f).With(Ease::outBack);
}

// The mouth is given in the world, whereas position counts from the parent, so it is converted
// first. Shrinking and turning take as long as the flight, which is why only the flight is
// awaited.
Routine Disk::GiveFood(Vec2 mouth) {
  Object& dish = sprFood->Owner();
  const Vec2 there = dish.Parent()->WorldPlacement().Inverse()(mouth);
  const float flight = 0.5f;
  shine->SetActive(false);
  ScaleTo(dish, foodRestScale_ * 0.55f, flight).With(Ease::inQuad);
  TurnBy(dish, 360, flight);
  co_await Done(MoveTo(dish, there, flight).With(Ease::inBack));
  Close();
}

// Running tweens are finished before anything is put back, or they would go on moving it away from
// its place.
void Disk::Close() {
  state_ = covered;
  AudioManager2::Instance().PlaySFX("coverClose");
  Object& dish = sprFood->Owner();
  Tweens::Finish(dish);
  dish.SetActive(false);
  dish.position = foodRestPosition_;
  dish.rotation = 0;
  shine->SetActive(false);
  Tweens::Finish(diskUp);
  diskUp->rotation = 0;
  diskUp->position = coverRestPosition_ + Vec3(0, 2.4f);
  diskUp->SetActive(true);
  MoveTo(diskUp, coverRestPosition_, 0.4f).With(Ease::outBounce);
}

}  // namespace quorvel
