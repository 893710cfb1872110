/*
 * Fills a page with one cell for each gun template and lets the player look at a gun, open it and
 * take it into use. Show builds the cells when there are none yet and picks one; OnCellClick makes
 * it currentCell, on which the buttons then act. While the page lives, both ways of opening a gun
 * lead through OnCellUnlock to OnWeaponUse. What is open and what is in use is kept in PlayerData,
 * and UpdateState reads it from there, so it needs a currentCell.
 */
#include "modes/shooting/weapon_select.h"

#include <algorithm>

#include "ads/analytics.h"
#include "catalogue/guns_config.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "engine/assets/assets.h"
#include "engine/objects/template.h"
#include "modes/shooting/gun_controller.h"
#include "modes/shooting/gun_show.h"
#include "ui/money/buy.h"
#include "ui/popups/rewarded_ad.h"

namespace quorvel {

REGISTER(WeaponProperty)
REGISTER(PlayerProperty)
REGISTER(WeaponSelectCell, OnClick)
REGISTER(WeaponSelect, OnPreviewUse, OnPreviewUnlockWithAds, OnUnlockWithCoin)

// ==== one gun ====

void WeaponSelectCell::Init(WeaponSelect& panel, const std::string& gun) {
  const Object& model = Templates::Load(gun);
  BGSelect = panel;
  template_ = gun;
  // Two names are kept: the id is what PlayerData and Find know, the template name is what the
  // preview loads.
  id_ = model.Get<GunController>()->gunID;
  weaponModel = model.Get<WeaponProperty>();
  Owner().name = id_;
  picture->picture = weaponModel->picture;
  txtName->SetText(GetDisplayName());
}

std::string WeaponSelectCell::GetDisplayName() const { return Translated(weaponModel->weaponName); }

// Being in use outranks being open, and that outranks the price. A locked gun with coin 500 shows
// the coin and "500", one with coin 0 the video icon and "Ad".
void WeaponSelectCell::UpdateStatus(bool locked, bool selected, bool inUse) {
  const bool takesCoins = weaponModel->coin > 0;
  gInUse->SetActive(inUse);
  currency->Owner().SetActive(locked);
  currency->picture = Assets::Load<Picture>(takesCoins ? "ui/icons/coin" : "ui/icons/video");
  status->SetText(inUse        ? Translated("In use")
                  : !locked    ? Translated("Yours")
                  : takesCoins ? std::to_string(weaponModel->coin)
                               : Translated("Ad"));
  background->picture = Assets::Load<Picture>(selected ? "ui/kit/row.on"
                                              : locked ? "ui/kit/row.locked"
                                                       : "ui/kit/row");
}

void WeaponSelectCell::OnClick() { BGSelect->OnCellClick(*this); }

// ==== all of them ====

void WeaponSelect::Show(const std::string& gun) {
  const auto guns = Assets::Load<GunsConfig>("guns/guns");
  // Later calls reuse the cells. The default guns are opened first, so that UpdateState already
  // finds them unlocked.
  if (cells_.empty() && guns) {
    for (auto& free : listDefault) PlayerData::SetWeaponUnlocked(free, true);
    for (auto& each : guns->listGuns) {
      cells_.push_back(Object::Copy(*cellTemplate, tParentIcon.Get()).Get<WeaponSelectCell>());
      cells_.back()->Init(*this, each);
    }
  }
  if (cells_.empty()) return Close();
  // An empty or unknown id gives null here, which also drops the gun looked at last time.
  // GetWeapon then falls back to the gun in use, and if that has no cell either, the first one is
  // shown.
  currentCell = Find(gun);
  const Ref<WeaponSelectCell> shown = GetWeapon();
  OnCellClick(shown ? *shown : *cells_.front());
}

Ref<WeaponSelectCell> WeaponSelect::Find(const std::string& gun) const {
  const auto found = std::ranges::find(cells_, gun, [](auto& cell) { return cell->GetId(); });
  return found == cells_.end() ? nullptr : *found;
}

Ref<WeaponSelectCell> WeaponSelect::GetWeapon() const {
  return currentCell ? currentCell : Find(PlayerData::GetCurrentGunId());
}

void WeaponSelect::OnCellClick(WeaponSelectCell& cell) {
  currentCell = cell;
  tWeaponShow->Show(cell.Template());
  tName->SetText(cell.GetDisplayName());
  tDescription->SetText(Translated(cell.Model().description));
  UpdateState();
}

void WeaponSelect::UpdateState() {
  const std::string inUse = PlayerData::GetCurrentGunId();
  for (auto& cell : cells_)
    cell->UpdateStatus(IsWeaponLocked(cell->GetId()), cell == currentCell, cell->GetId() == inUse);
  // These two flags and the price divide the cases so that exactly one of the four objects below
  // is active.
  const bool isLocked = IsWeaponLocked(currentCell->GetId()), isInUse = currentCell->GetId() == inUse;
  const int coins = currentCell->Model().coin;
  gButtonUnlockAds->SetActive(isLocked && coins < 1);
  gButtonUnlockCoin->SetActive(isLocked && coins > 0);
  gButtonUse->SetActive(!isLocked && !isInUse);
  gInUse->SetActive(!isLocked && isInUse);
  tCoinNumber->SetText(std::to_string(coins));
}

void WeaponSelect::OnWeaponUse(WeaponSelectCell& cell) {
  if (IsWeaponLocked(cell.GetId())) return;
  // Saved before UpdateState reads it back, and before listeners are told, so that they find the
  // new gun.
  PlayerData::SetCurrentGunId(cell.GetId());
  UpdateState();
  onWeaponChange();
}

void WeaponSelect::OnPreviewUse() {
  OnWeaponUse(*currentCell);
  Analytics::SendDesignEvent("Game:WeaponSelect:" + currentCell->GetId(), 1);
}

// ==== what is still locked ====

void WeaponSelect::OnCellUnlock(WeaponSelectCell& cell, bool use) {
  // This has to come first, as OnWeaponUse turns away a gun that is still locked.
  PlayerData::SetWeaponUnlocked(cell.GetId(), true);
  AudioManager2::Instance().PlaySFX("unlock");
  if (use) OnWeaponUse(cell);
  Analytics::SendDesignEvent("Game:WeaponUnlock:" + cell.GetId(), 1);
}

// Whoever closes the screen meanwhile has earned it all the same.
void WeaponSelect::OnPreviewUnlockWithAds() {
  // The cell is captured now, so tapping another gun during the ad does not change which one
  // opens.
  ShowRewardedAd([self = Ref<WeaponSelect>(this), cell = currentCell, gun = currentCell->GetId()] {
    if (self) return self->OnCellUnlock(*cell, true);
    PlayerData::SetWeaponUnlocked(gun, true);
  });
}

void WeaponSelect::OnUnlockWithCoin() {
  const Ref<WeaponSelectCell> cell = currentCell;
  // Answers false if the gun is already open. OnCellUnlock follows only when Buy succeeds, and
  // adds the sound, the use and the report.
  const auto unlock = [cell] {
    if (!IsWeaponLocked(cell->GetId())) return false;
    PlayerData::SetWeaponUnlocked(cell->GetId(), true);
    return true;
  };
  if (Buy({Currency::coin, cell->Model().coin}, "gun", unlock)) OnCellUnlock(*cell, true);
}

}  // namespace quorvel
