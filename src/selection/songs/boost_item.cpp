/*
 * Runs the rows for boosts, the looks beside them and the button that leads there. A BoostItem
 * switches its boost in ActiveBoosts or, when the player has none, opens the store and switches it
 * on after the purchase. Refresh draws the whole row from stored values, so every change ends
 * there, also those that come through the wallet. BoostItemUI copies a tile for each list and
 * shows the singer only where there is room.
 */
#include "selection/songs/boost_item.h"

#include <algorithm>
#include <cmath>

#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "economy/active_boosts.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/draw/screen.h"
#include "engine/widgets/image.h"
#include "selection/looks/character_select.h"
#include "selection/looks/select_character_view_ui.h"
#include "selection/songs/buy_item_store_popup.h"
#include "ui/popups/toast_manager.h"
#include "ui/widgets/wide.h"

namespace quorvel {

REGISTER(BoostItem, OnBtnClick, OnSliderValueChange)
REGISTER(BoostItemUI)
REGISTER(BoostButton)

void BoostItem::Enabled() {
  if (!ActiveBoosts::Exists(boostType)) return Owner().SetActive(false);
  icon->picture = Assets::Load<Picture>(PictureOf(boostType));
  txtName->SetText(Translated(TextOf(boostType).name));
  txtInfo->SetText(EffectOf(boostType));
  slider->Set(PlayerData::GetCustomBoostSpeedRate(), false);
  Wallet::changed.Add(*this, [this](const Money&, Id) { Refresh(); });
  Refresh();
}

void BoostItem::OnBtnClick() {
  // A boost without stock has nothing to switch or buy here, so the tap does nothing.
  if (!ActiveBoosts::HasStock(boostType)) return;
  if (PlayerData::GetBoostItemCount(boostType) > 0) return Choose(!ActiveBoosts::Has(boostType));
  auto store = Screens::Open<BuyItemStorePopup>("boost-store", std::string(NameOf(boostType)));
  store->onBought = [self = Ref<BoostItem>(this)] {
    // The row may be gone by the time the store reports the purchase.
    if (self) self->Choose(true);
  };
}

void BoostItem::Choose(bool on) {
  ActiveBoosts::Set(boostType, on);
  if (on) ToastTranslated("{0} is activated!", Translated(TextOf(boostType).name));
  Refresh();
}

void BoostItem::OnSliderValueChange() {
  // Rounds down to tenths: 1.25 becomes 1.2. The small addition keeps a float just under a tenth,
  // such as 12.999999 for 1.3, from falling to 1.2.
  PlayerData::SetCustomBoostSpeedRate(std::floor(slider->Value() * 10 + 0.001f) / 10);
  Refresh();
}

void BoostItem::Refresh() {
  const bool hasStock = ActiveBoosts::HasStock(boostType);
  // Without stock there is nothing to run out of, so the row counts as having some and never shows
  // the way to the store.
  const bool hasAny = !hasStock || PlayerData::GetBoostItemCount(boostType) > 0;
  txtNum->SetText(hasStock ? "x" + std::to_string(ActiveBoosts::GetLeft(boostType)) : "");
  gInUse->Owner().SetActive(hasAny);
  gInUse->Set(ActiveBoosts::Has(boostType), false);
  gGet->SetActive(!hasAny);
  const bool isSpeedChosen = boostType == BoostType::Speed && ActiveBoosts::Has(boostType);
  gSlider->SetActive(isSpeedChosen);
  txtInfo->Owner().SetActive(!isSpeedChosen);
  txtRate->SetText("x" + TextUtils::FormatNumber(PlayerData::GetCustomBoostSpeedRate(), "0.0"));
}

// ---- looks ----

void BoostItemUI::Started() {
  for (auto& list : lookLists) {
    const bool isOfSong = list.look == Look::opponent || list.look == Look::partner;  // which brings its own
    if (isOfSong || !list.Kind().IsOn()) continue;
    Object& button = Object::Copy(*lookTemplate, looks.Get());
    button.SetActive(true);
    button.Get<LookTile>()->Show(list);
  }
  CharacterSelect::onCharacterChange.Add(*this, [this] {
    for (auto& tile : looks->AllInChildren<LookTile>()) tile->Refresh();
    ShowSinger();
  });
  Screen::The().resized.Add(*this, [this] { ShowSinger(); });
  ShowSinger();
}

void BoostItemUI::ShowSinger() {
  stage->SetActive(IsWide(Owner()));
  // On a narrow screen no singer is loaded at all. As resizing calls this again, one is loaded as
  // soon as the stage has room.
  if (!stage->IsActive()) return;
  const LookList& list = LookList::Of(Look::player);
  const CustomObjectResource singer = list.InUse();
  // Resizing comes often; the check on the id keeps it from loading the same singer again.
  if (player->Shown() != singer.id) player->Show(list, singer);
}

// ---- the way there ----

void BoostButton::Enabled() {
  // One boost that exists is enough to keep the button.
  if (std::ranges::none_of(boostTexts, ActiveBoosts::Exists, &BoostText::boost)) Owner().SetActive(false);
}

void BoostButton::Frame() {
  const auto on = std::ranges::count_if(boostTexts, ActiveBoosts::Has, &BoostText::boost);
  mark->SetActive(on > 0);
  count->SetText(std::to_string(on));
}

}  // namespace quorvel
