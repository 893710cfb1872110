/*
 * Shows rewards as cards and lists the chances of a draw. Show works out the chances, sorts the
 * rewards and makes a row for each, which GachaRewardItem fills in; the ring of the gacha popup
 * uses the same component.
 */
#include "screens/shop/gacha_reward_probability_popup.h"

#include <algorithm>

#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "economy/gacha.h"
#include "engine/draw/label.h"

namespace quorvel {

REGISTER(GachaRewardItem)
REGISTER(GachaRewardProbabilityPopup)

void GachaRewardItem::SetData(const GachaRewardMaster& entry) {
  const Icon& icon = entry.icon ? entry.icon : entry.reward.icon;
  const auto rarity = std::size_t(entry.rarity);
  // A rarity without a paper keeps the picture that is there. The reward's own background is
  // applied afterwards and wins.
  if (rarity < papers.size()) background->picture = papers[rarity];
  if (entry.customBgIcon) background->picture = entry.customBgIcon.Picture();
  background->color = entry.customColor;
  iconImage->picture = icon.Picture();
  // The labels are optional, since not each layout that uses this component has them.
  if (nameText) nameText->SetText(Translated(entry.name.empty() ? entry.reward.title : entry.name));
  if (numText) numText->SetText(entry.reward.num > 1 ? "x" + std::to_string(entry.reward.num) : "");
  if (probabilityText) probabilityText->SetText(TextUtils::FormatPercent(entry.probPercent, "F2"));
}

// Works on its own copy, so sorting here leaves the caller's reward order alone, on which the ring
// depends.
void GachaRewardProbabilityPopup::Show(GachaMaster master) {
  GachaDraw::ComputeProbabilities(master);
  // Rarest first, and equals keep their order: rarities 1, 3, 1, 2 become 3, 2, 1, 1.
  std::ranges::stable_sort(master.listRewards, std::greater(), &GachaRewardMaster::rarity);
  for (auto& entry : master.listRewards)
    Object::Copy(*gachaRewardProbabilityItemPrefab, listProbabilityParent.Get())
        .Get<GachaRewardItem>()
        ->SetData(entry);
}

}  // namespace quorvel
