/*
 * Describes and prices boosts, and takes the chosen ones out of the stock when play begins.
 * Choosing one merely changes its state, which GetLeft allows for; Spend then pays through the
 * Wallet and marks it as spent, which still counts as switched on.
 */
#include "economy/active_boosts.h"

#include <algorithm>
#include <limits>

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"

namespace quorvel {

const BoostText& TextOf(BoostType boost) {
  if (ActiveBoosts::HasStock(boost)) return *std::ranges::find(boostTexts, boost, &BoostText::boost);
  return *std::ranges::find(speedVariants, boost, &BoostText::boost);
}

std::string EffectOf(BoostType boost) {
  const BoostText& text = TextOf(boost);
  return text.rate ? Translated(text.effect, GameConfig.*text.rate) : Translated(text.effect);
}

std::string PictureOf(BoostType boost) {
  return "ui/reward/" + std::string(NameOf(ActiveBoosts::HasStock(boost) ? boost : BoostType::Speed));
}

// More than anybody can have stays more: it must not wrap round and become a gift. Nobody is paid for a
// boost.
Money PriceOfBoosts(int quantity) {
  // Multiplied in 64 bits: 50,000 boosts at 50,000 coins make 2,500,000,000, which is then held at
  // 2,147,483,647.
  const auto price = std::int64_t(quantity) * GameConfig.NUM_COIN_PER_ITEM;
  return {Currency::coin, int(std::clamp<std::int64_t>(price, 0, std::numeric_limits<int>::max()))};
}

bool ActiveBoosts::Exists(BoostType boost) {
  const auto& level = *LevelController::ins;
  if (!Of(level.gameMode()).canBeLost) return false;  // nobody needs help there
  if (boost == BoostType::GhostTap) return level.HasGhostTappingItem();
  return boost != BoostType::LuckyStar || level.HasLuckyStarBoostItem();
}

int ActiveBoosts::GetLeft(BoostType boost) {
  // The comparison counts as 0 or 1: of 3 in stock, 2 are left while one is chosen.
  return PlayerData::GetBoostItemCount(boost) - (StateOf(boost) == chosen);
}

void ActiveBoosts::Spend() {
  for (auto& [boost, name, effect, rate] : boostTexts) {
    // A boost already spent is passed over, so a second call does not pay again. One that does not
    // exist in this mode stays chosen.
    if (StateOf(boost) != chosen || !Exists(boost)) continue;
    const bool isPaid =
        Wallet::Pay({Currency::boost, 1, std::string(NameOf(boost))}, "song", [] { return true; });
    StateOf(boost) = isPaid ? spent : off;
  }
}

}  // namespace quorvel
