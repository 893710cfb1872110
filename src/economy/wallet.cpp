/*
 * Keeps the player's balances through a pair of read and write functions for each Currency, with
 * the enum value as the index into stocks. Earn and Pay change them along one path that clamps the
 * sum, stores it and then fires changed. Pay takes the price after give has succeeded.
 */
#include "economy/wallet.h"

#include <algorithm>
#include <limits>

#include "core/misc_utils.h"
#include "core/values/player_data.h"

namespace quorvel {

// An unknown boost name gives none: its count reads as 0 and writing it does nothing.
static std::optional<BoostType> BoostNamed(Id name) { return MiscUtils::FindEnum<BoostType>(name); }

struct Stock {
  int (*get)(Id item);
  void (*set)(Id item, int count);
};
// clang-format off
static const Stock stocks[] = {  // in the order of Currency
    {[](Id) { return PlayerData::GetCoin(); }, [](Id, int count) { PlayerData::SetCoin(count); }},
    {[](Id) { return PlayerData::GetGem(); },  [](Id, int count) { PlayerData::SetGem(count); }},
    {PlayerData::GetGachaItemCount,            [](Id item, int count) { PlayerData::SetGachaItemCount(item, count); }},
    {[](Id item) { return std::max(0, PlayerData::GetPlayerItem(item)); },  // -1: never had any
                                               [](Id item, int count) { PlayerData::SetPlayerItem(item, count); }},
    {[](Id item) { const auto boost = BoostNamed(item); return boost ? PlayerData::GetBoostItemCount(*boost) : 0; },
                                               [](Id item, int count) { if (const auto boost = BoostNamed(item)) PlayerData::SetBoostItemCount(*boost, count); }},
};
// clang-format on

int Wallet::Has(Currency currency, Id item) { return stocks[std::size_t(currency)].get(item); }

void Wallet::Earn(const Money& money, Id reason) {
  if (money.amount == 0) return;
  using Limits = std::numeric_limits<int>;
  // Added in 64 bits and then clamped: 2147483640 plus 20 is kept as 2147483647 instead of
  // overflowing.
  const auto sum = std::int64_t(Has(money.currency, money.item)) + money.amount;
  const auto kept = std::clamp<std::int64_t>(sum, Limits::min(), Limits::max());
  stocks[std::size_t(money.currency)].set(money.item, int(kept));
  changed(money, reason);
}

bool Wallet::Pay(const Money& price, Id reason, const std::function<bool()>& give) {
  // A price too high stops before give runs; if give fails, nothing is taken.
  if (!HasEnough(price) || !give()) return false;
  // For a price of 0 or less Earn returns at once and changed is not sent.
  Earn({price.currency, -std::max(0, price.amount), price.item}, reason);
  return true;
}

}  // namespace quorvel
