// All that the player owns by number. Whoever gives or takes some of it does so here:
//
//   Wallet::Earn({Currency::coin, 20}, "week");
//   Wallet::Pay({Currency::gem, 1}, "song", [&] { return Open(song); });  // Buy of ui/money/buy.h for
//   buttons
//
// A frame reaches the disk as a whole, so that a price never parts from what it has bought.
#pragma once
#include "core/values/kept_values.h"
#include "engine/objects/event.h"

namespace quorvel {

ENUM(Currency, coin, gem, ticket, energy, boost)

struct Money {
  Currency currency = Currency::coin;
  int amount = 0;
  std::string item{};  // which kind of tickets, energy or boosts
};

class Wallet {
 public:
  static int Has(Currency currency, Id item = "");
  static bool HasEnough(const Money& price) {
    return price.amount <= 0 || Has(price.currency, price.item) >= price.amount;
  }

  // Lets `give` book what is bought, and takes the price. `give` looks whether there is anything left to
  // give, and says whether it gave it: for nothing nothing is taken, however fast one taps. True: it is
  // bought.
  static bool Pay(const Money& price, Id reason, const std::function<bool()>& give);
  static void Earn(const Money& money, Id reason);

  // After the books are right. An amount below 0 was paid.
  static inline Event<const Money&, Id> changed;
};

}  // namespace quorvel
