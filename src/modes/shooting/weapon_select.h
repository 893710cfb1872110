// The screen of all guns: what is tapped shows how it shoots; there it can be opened, for coins or an ad, and
// taken into the next songs.
#pragma once
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "modes/shooting/weapon_property.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class GunShow;
class WeaponSelect;

class WeaponSelectCell : public Component {
 public:
  void Init(WeaponSelect& panel, const std::string& gun);  // its template
  void UpdateStatus(bool locked, bool selected, bool inUse);
  void OnClick();

  const std::string& GetId() const { return id_; }
  std::string GetDisplayName() const;
  const WeaponProperty& Model() const { return *weaponModel; }
  const std::string& Template() const { return template_; }

 private:
  Ref<WeaponSelect> BGSelect;
  Ref<WeaponProperty> weaponModel;
  std::string id_, template_;
  Ref<Image> background, picture, currency;
  Ref<Label> txtName, status;  // "In use", "Yours", or the price
  Ref<Object> gInUse;

  FIELDS(WeaponSelectCell, Component, background, picture, currency, txtName, status, gInUse)
};

class WeaponSelect : public Page {
 public:
  void Show(const std::string& gun) override;  // empty: the one in use
  void OnCellClick(WeaponSelectCell& cell);
  void OnWeaponUse(WeaponSelectCell& cell);
  void OnCellUnlock(WeaponSelectCell& cell, bool use);
  Ref<WeaponSelectCell> GetWeapon() const;  // that is looked at, else the one in use

  // ---- the buttons of what is shown ----
  void OnPreviewUse();
  void OnPreviewUnlockWithAds();
  void OnUnlockWithCoin();

  static inline Event<> onWeaponChange;  // the player has taken another one

 private:
  void UpdateState();
  Ref<WeaponSelectCell> Find(const std::string& gun) const;

  std::vector<std::string> listDefault;  // those that everybody has
  Ref<Object> tParentIcon, cellTemplate;
  std::vector<Ref<WeaponSelectCell>> cells_;
  Ref<WeaponSelectCell> currentCell;
  Ref<GunShow> tWeaponShow;
  Ref<Object> gButtonUse, gButtonUnlockAds, gButtonUnlockCoin, gInUse;
  Ref<Label> tCoinNumber, tName, tDescription;

  FIELDS(WeaponSelect, Page, listDefault, tParentIcon, cellTemplate, tWeaponShow, gButtonUse,
         gButtonUnlockAds, gButtonUnlockCoin, gInUse, tCoinNumber, tName, tDescription)
};

}  // namespace quorvel
