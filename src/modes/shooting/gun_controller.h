// A toy that hits notes from afar and hurts nobody. It stands below the line along which its sight goes, and
// turns to wherever that is.
#pragma once
#include "core/quorvel.h"
#include "engine/media/clip.h"
#include "engine/motion/particles.h"
#include "engine/objects/object.h"

namespace quorvel {

class GunController : public Component {
 public:
  static inline Ref<GunController> ins;  // of the running song

  // ---- aiming ----
  void SetGunPosXConfig(float min, float max);  // how far its sight goes to the sides
  void DragSight(float parts);                  // by so many widths of the screen
  void AimAt(float x);                          // at once, as keys do
  void ShowRest(bool isThere);                  // its sight closes on what it can hit
  Vec2 SightAt() const;                         // in the world

  // ---- answers ----
  void PlayShotEff();
  void PlayShotEffLoop();  // until it is stopped
  void StopShotEffLoop();

  std::string gunID;
  bool isHeard = true;

  FIELDS(GunController, Component, gunID, gunSightTrans, sightPicture, gunTrans, body, gunShotEff, gunHitEff,
         shotSound, initialSightX, minSightX, maxSightX, recoil, sightPunch, shotSeconds)

 private:
  void Started() override;
  void PlayShot(bool loop);
  void OnShotLoop();
  void PointAtSight();

  Ref<Object> gunSightTrans;             // where it hits
  Ref<Object> sightPicture;              // in it
  Ref<Object> gunTrans;                  // turns to it
  Ref<Object> body;                      // recoils
  Ref<Particles> gunShotEff, gunHitEff;  // what flies; what is seen where it arrives
  ClipPtr shotSound;
  float initialSightX = 0;
  float minSightX = -3, maxSightX = 3;
  float recoil = 0.1f, sightPunch = 1.2f;
  float shotSeconds = 0.1f;  // between two shots while a long note is held
  bool isLooping_ = false;
};

}  // namespace quorvel
