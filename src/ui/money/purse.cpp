/*
 * Shows what the wallet has, less what is held back. Frame compares Seen with the frame before
 * and, on a change, runs the number from shown_ to the new amount. Enabled purses are listed in
 * purses_, where Of finds the target for a flight. The list coming_ has only weak pointers, so a
 * hold ends when its last owner lets go.
 */
#include "ui/money/purse.h"

#include <algorithm>

#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/time/day_mark.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/widgets/image.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(Purse, OnAddMore)

std::shared_ptr<const Money> Purse::HoldBack(Money money) {
  auto held = std::make_shared<const Money>(std::move(money));
  // Ended holds are swept out here to keep the list short; Seen passes over them anyway.
  std::erase_if(coming_, [](auto& each) { return each.expired(); });
  coming_.push_back(held);
  return held;
}

Ref<Purse> Purse::Of(Currency currency) {
  std::erase_if(purses_, [](auto& purse) { return !purse; });
  // From the back, as the purse enabled last counts as the one on top.
  auto found = std::find_if(purses_.rbegin(), purses_.rend(),
                            [currency](auto& purse) { return purse->currency == currency; });
  return found == purses_.rend() ? nullptr : *found;
}

// Coins for ads are counted by the day.
static void ResetDailyCoinAdsCounter() {
  if (!DayMark::coinAds.IsPast()) return;
  PlayerData::SetNumTimeGetMoreCoinByAdsInDay(0);
  DayMark::coinAds.SetToday();
}

static bool CanGetMore(Currency currency) {
  if (!Screens::Has("shop")) return false;
  if (currency != Currency::coin) return currency == Currency::gem;
  return GameConfig.GET_MORE_COIN_BY_ADS_ENABLE >= 1 &&
         PlayerData::GetNumTimeGetMoreCoinByAdsInDay() < GameConfig.NUM_TIME_GET_MORE_COIN_BY_ADS_PER_DAY;
}

void Purse::Created() {
  TextTranslator::languageChanged.Add(*this, [this] { Show(shown_); });
}

void Purse::Started() {
  if (currency == Currency::coin) ResetDailyCoinAdsCounter();
  if (more) more->SetActive(CanGetMore(currency));
}

void Purse::Enabled() {
  const bool isMoney = currency == Currency::coin || currency == Currency::gem;
  // It leaves before it is listed, so Of does not find a purse that is switched off.
  if (isMoney && GameConfig.IS_COIN_SYSTEM_ENABLED < 1) return Owner().SetActive(false);
  purses_.push_back(this);
  Tweens::Stop(this);
  // Both numbers start out equal, so a purse that appears shows its amount at once instead of
  // running up to it.
  Show(seen_ = Seen());
}

void Purse::Count(const Money& kind, const Icon& picture) {
  currency = kind.currency;
  item = kind.item;
  icon->Get<Image>()->picture = picture.Picture();
  Tweens::Stop(this);
  Show(seen_ = Seen());
}

void Purse::Disabled() { std::erase(purses_, Ref<Purse>(this)); }

// With 150 in the wallet and 20 held back, this gives 130. Currency and item must both match, or a
// hold on one kind of ticket would lower the count of another.
int Purse::Seen() const {
  int amount = Wallet::Has(currency, item);
  for (auto& each : coming_)
    if (auto money = each.lock(); money && money->currency == currency && money->item == item)
      amount -= money->amount;
  return amount;
}

void Purse::Show(int amount) {
  shown_ = amount;
  text->SetText(TextUtils::FormatThousands(amount));
}

void Purse::Frame() {
  const int before = std::exchange(seen_, Seen());
  if (before == seen_) return;
  Tweens::Stop(this);
  // It starts from what is on show: if a run from 100 to 200 is at 150 when 50 more arrive, it
  // goes on from 150 to 250.
  Change(this, shown_, seen_, counterDuration, [this](int amount) { Show(amount); }).Unscaled();
}

void Purse::OnAddMore() { Screens::Open("shop", std::string(NameOf(currency))); }

}  // namespace quorvel
