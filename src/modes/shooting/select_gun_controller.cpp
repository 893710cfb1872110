/*
 * Shows one gun at a time from the configured list and lets the player leaf, take one, or open the
 * screen of all. Leafing changes only currentIndex; the gun in hand changes in Take, after which
 * ShowCurrent finds its index again.
 */
#include "modes/shooting/select_gun_controller.h"

#include <algorithm>

#include "catalogue/guns_config.h"
#include "core/texts/text_translator.h"
#include "engine/assets/assets.h"
#include "engine/assets/prepare.h"
#include "engine/objects/template.h"
#include "modes/shooting/gun_controller.h"
#include "modes/shooting/weapon_select.h"
#include "ui/popups/rewarded_ad.h"

namespace quorvel {

REGISTER(SelectGunController, NextGun, PrevGun, SelectGun, OpenGun)

void SelectGunController::Created() {
  LoadGuns();
  // Refresh reads an entry without asking whether there is one, so an empty list must end here.
  if (listGuns.empty()) return Owner().SetActive(false);
  ShowCurrent();
  WeaponSelect::onWeaponChange.Add(*this, [this] { ShowCurrent(); });
}

void SelectGunController::Started() { Run(Prepare({"screens/guns"})); }

void SelectGunController::LoadGuns() {
  const auto guns = Assets::Load<GunsConfig>("guns/guns");
  if (!guns) return;
  for (auto& gun : guns->listGuns) {
    // Every listed template needs a GunController for its id and a WeaponProperty for its picture
    // and name.
    const Object& model = Templates::Load(gun);
    listGuns.push_back({model.Get<GunController>()->gunID, model.Get<WeaponProperty>()});
  }
}

void SelectGunController::ShowCurrent() {
  const auto current = std::ranges::find(listGuns, PlayerData::GetCurrentGunId(), &Gun::id);
  // An id that is not in the list shows the first gun.
  currentIndex = current == listGuns.end() ? 0 : int(current - listGuns.begin());
  Refresh();
}

void SelectGunController::Leaf(int by) {
  const int count = int(listGuns.size());
  // Adding count keeps the remainder from going negative: of five guns, one back from 0 gives 4.
  currentIndex = (currentIndex + by + count) % count;
  Refresh();
}

void SelectGunController::Refresh() {
  const auto& [id, model] = listGuns[std::size_t(currentIndex)];
  const bool isCurrent = id == PlayerData::GetCurrentGunId(), isLocked = IsWeaponLocked(id);
  picture->picture = model->picture;
  tName->SetText(Translated(model->weaponName));
  btnSelectGun->SetActive(!isCurrent);
  adSign->SetActive(isLocked);
  selectText->SetText(Translated(isLocked ? "Try" : "Use"));
  guideText->SetText(Translated(isCurrent  ? "You are selected this gun"
                                : isLocked ? "Watch an ads to try this gun"
                                           : "Yours"));
}

void SelectGunController::SelectGun() {
  const std::string gun = listGuns[std::size_t(currentIndex)].id;
  if (!IsWeaponLocked(gun)) return Take(gun);
  // The answer may come after this component is gone, so it holds a Ref and asks. The id is
  // copied, so leafing in the meantime does not change which gun is taken.
  ShowRewardedAd([self = Ref<SelectGunController>(this), gun] {
    if (self) self->Take(gun);
  });
}

void SelectGunController::OpenGun() { Screens::Open("guns", listGuns[std::size_t(currentIndex)].id); }

void SelectGunController::Take(const std::string& gun) {
  PlayerData::SetCurrentGunId(gun);
  ShowCurrent();
}

}  // namespace quorvel
