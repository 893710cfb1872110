// Below the songs: the gun that will shoot them, and the others to leaf through. Whoever does not own one may
// try it after an ad.
#pragma once
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "modes/shooting/weapon_property.h"

namespace quorvel {

class SelectGunController : public Component {
 public:
  void NextGun() { Leaf(1); }
  void PrevGun() { Leaf(-1); }
  void SelectGun();
  void OpenGun();  // among all of them

 private:
  struct Gun {
    std::string id;
    Ref<WeaponProperty> model;
  };
  void Created() override;
  void Started() override;  // the next tap may lead to the screen of all toys
  void LoadGuns();
  void ShowCurrent();  // that the player has in hand
  void Leaf(int by);
  void Refresh();
  void Take(const std::string& gun);

  std::vector<Gun> listGuns;
  int currentIndex = 0;

  Ref<Image> picture;
  Ref<Object> btnSelectGun, adSign;
  Ref<Label> tName, guideText, selectText;

  FIELDS(SelectGunController, Component, picture, btnSelectGun, adSign, tName, guideText, selectText)
};

}  // namespace quorvel
