// How a gun presents itself to whoever chooses one. It stands beside the GunController of its template.
#pragma once
#include "core/values/player_data.h"
#include "engine/draw/picture.h"
#include "engine/objects/object.h"

namespace quorvel {

class WeaponProperty : public Component {
 public:
  std::string weaponName, description;
  PicturePtr picture;
  int coin = 0;  // its price; 0: an ad opens it

  // ---- how it stands where it is shown ----
  float scale = 1;
  Vec3 offsetPosition, offsetRotation, offsetScale{1, 1, 1};

  FIELDS(WeaponProperty, Component, weaponName, description, picture, coin, scale, offsetPosition,
         offsetRotation, offsetScale)
};

// The same for whoever holds it there: all guns alike.
class PlayerProperty : public Component {
 public:
  float scale = 1;
  Vec3 offsetPosition;

  FIELDS(PlayerProperty, Component, scale, offsetPosition)
};

inline bool IsWeaponLocked(Id gun) {
  return gun != GameConfig.DEFAULT_GUN_ID && !PlayerData::IsWeaponUnlocked(gun);
}

}  // namespace quorvel
