// The shop's books: what there is on each shelf, what is left of it, what it costs, and what one gets.
//
//   Goods goods;
//   if (Buy(offer.Price(), "shop", [&] { return offer.Give(goods); })) Show(goods);
#pragma once
#include "content/shop_data.h"
#include "economy/gacha.h"

namespace quorvel {

ENUM(ShopShelf, dailyGems, adCoins, coins, characters, gachas, gachasByCoin, boosts)

// What one offer has given: one of these.
struct Goods {
  Money money;               // coins or gems
  ReceivedRewards received;  // something that is opened
  std::optional<DrawnReward> drawn;
};

struct ShopOffer {
  enum class State { open, takenToday, soldOut, owned };  // owned: all that it could bring

  ShopShelf shelf{};
  ShopItemGachaData item;  // only some are draws

  State GetState() const;
  bool TakesAd() const;
  Money Price() const;  // of what takes no ad
  // Books and counts it. False: there is nothing left, or the player has what was drawn.
  bool Give(Goods& goods) const;

 private:
  std::string TotalKey() const;
  std::string DayKey() const;
  bool IsAnyLeft() const;
  bool Fill(Goods& goods) const;
  void Count() const;
  void Tell(const Goods& goods) const;
};

struct Shop {
  static std::vector<ShopOffer> OffersOf(
      ShopShelf shelf);  // those that a day's shelf has had for good are gone
};

}  // namespace quorvel
