#include "selection/songs/boost_item.h"

#include <algorithm>

#include "core/texts/text_translator.h"
#include "economy/active_boosts.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "selection/songs/buy_item_store_popup.h"

namespace quorvel {

REGISTER(BoostItem, OnBtnClick)
REGISTER(BoostButton)

void BoostItem::Enabled() {
  if (!ActiveBoosts::Exists(boostType)) return Owner().SetActive(false);
  icon->picture = Assets::Load<Picture>(PictureOf(boostType));
  txtName->SetText(Translated(TextOf(boostType).name));
  txtInfo->SetText(EffectOf(boostType));
  Refresh();
}

void BoostItem::OnBtnClick() {
  if (PlayerData::GetBoostItemCount(boostType) > 0) return Choose(!ActiveBoosts::Has(boostType));
  auto store = Screens::Open<BuyItemStorePopup>("boost-store", std::string(NameOf(boostType)));
  store->onBought = [self = Ref<BoostItem>(this)] {
    if (self) self->Choose(true);
  };
}

void BoostItem::Choose(bool on) {
  ActiveBoosts::Set(boostType, on);
  Refresh();
}

void BoostItem::Refresh() {
  const bool hasAny = PlayerData::GetBoostItemCount(boostType) > 0;
  txtNum->SetText("x" + std::to_string(ActiveBoosts::GetLeft(boostType)));
  gInUse->Owner().SetActive(hasAny);
  gInUse->Set(ActiveBoosts::Has(boostType), false);
  gGet->SetActive(!hasAny);
}

// ---- the way there ----

void BoostButton::Enabled() {
  if (std::ranges::none_of(boostTexts, ActiveBoosts::Exists, &BoostText::boost)) Owner().SetActive(false);
}

void BoostButton::Frame() {
  const auto on = std::ranges::count_if(boostTexts, ActiveBoosts::Has, &BoostText::boost);
  mark->SetActive(on > 0);
  count->SetText(std::to_string(on));
}

}  // namespace quorvel
