/*
 * Moves a sight along a line, turns the gun towards it and plays the shots. Every change of the
 * sight's place ends in PointAtSight, and every shot sequence begins by putting the gun back to
 * rest, so neither aim nor recoil adds up.
 */
#include "modes/shooting/gun_controller.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "catalogue/guns_config.h"
#include "core/data/data_check.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/setting_controller.h"
#include "engine/draw/group.h"
#include "engine/motion/tween.h"
#include "engine/objects/clock.h"
#include "engine/objects/template.h"

namespace quorvel {

REGISTER(GunController)

// Players' files know a toy by its id.
static const DataRule<GunsConfig> toys([](const GunsConfig& config) -> std::string {
  // A template without a GunController is passed over; an empty answer means that no id came
  // twice.
  std::set<std::string> ids;
  for (auto& path : config.listGuns)
    if (const auto gun = Templates::Load(path).Get<GunController>(); gun && !ids.insert(gun->gunID).second)
      return "listGuns: another toy has the gunID " + gun->gunID + ", too: " + path;
  return "";
});

void GunController::Started() {
  gunSightTrans->position.x = initialSightX;
  PointAtSight();
}

// ==== aiming ====

void GunController::SetGunPosXConfig(float min, float max) {
  minSightX = min;
  maxSightX = max;
}

// Half of the screen's width is the whole way.
void GunController::DragSight(float parts) {
  // With limits of -3 and 3, a drag over a quarter of the screen moves the sight by 3.
  const float x = gunSightTrans->position.x + parts * (maxSightX - minSightX) * 2;
  gunSightTrans->position.x = std::clamp(x, minSightX, maxSightX);
  PointAtSight();
}

// Its picture glides there, so that eyes can follow.
void GunController::AimAt(float x) {
  // The sight itself jumps, so hits count at the new place at once. From 1 to 3, the picture is
  // set back by 2 and seems to start at 1; adding keeps what is left of an unfinished glide.
  const float away = gunSightTrans->position.x - x;
  if (away == 0) return;
  gunSightTrans->position.x = x;
  sightPicture->position.x += away;
  Tweens::Stop(sightPicture);
  MoveXTo(sightPicture, 0, 0.07f).With(Ease::outQuad);
  PointAtSight();
}

void GunController::ShowRest(bool isThere) {
  constexpr float quickness = 25;  // a second
  // A step of 0.02 seconds covers half of what remains. The cap keeps a slow frame from
  // overshooting.
  const float now = std::min(1.f, Time().step * quickness);
  float& opacity = sightPicture->GetOrAdd<Group>().opacity;
  opacity += ((isThere ? 1 : 0.35f) - opacity) * now;
  sightPicture->scale += (Vec2(1, 1) * (isThere ? 1 : 1.35f) - sightPicture->scale) * now;
}

Vec2 GunController::SightAt() const { return gunSightTrans->WorldPlacement().Origin().Flat(); }

void GunController::PointAtSight() {
  // Measured from straight up, hence x before y: a sight as far right as it is above gives -45
  // degrees.
  const Vec3 way = gunSightTrans->position - gunTrans->position;
  gunTrans->rotation = -Degrees(std::atan2(way.x, way.y));
}

// ==== answers ====

// A short note beside a held one leaves the rhythm of that as it is.
void GunController::PlayShotEff() { isLooping_ ? OnShotLoop() : PlayShot(false); }
void GunController::PlayShotEffLoop() { PlayShot(true); }

void GunController::StopShotEffLoop() {
  isLooping_ = false;
  Tweens::Stop(*this);
  gunSightTrans->scale = {1, 1};
  body->position = {};
  body->rotation = 0;
}

void GunController::PlayShot(bool loop) {
  // Also clears isLooping_, so the flag can be set only afterwards.
  StopShotEffLoop();
  isLooping_ = loop;
  // Both parts add up to shotSeconds: 0.3 gives 0.05 and 0.25, while 0.06 gives 0.03 twice.
  const float there = std::min(0.05f, shotSeconds / 2), back = shotSeconds - there;
  constexpr float kick = -5;  // degrees
  Sequence shot(this);
  shot.Call([this] { OnShotLoop(); })
      .Then(ScaleTo(gunSightTrans, sightPunch, there))
      .And(MoveYTo(body, -recoil, there))
      .Then(ScaleTo(gunSightTrans, 1, back))
      .And(MoveYTo(body, 0, back))
      .And(PunchTurn(body, kick, back, 2));
  if (loop) shot.Loop();
}

void GunController::OnShotLoop() {
  gunShotEff->Play();
  gunHitEff->Play();
  if (isHeard && SettingController::IsGunSFXOn) AudioManager2::Instance().PlaySFX(shotSound);
}

}  // namespace quorvel
