#include "ui/money/buy.h"

#include "core/texts/text_translator.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/screens.h"

namespace quorvel {

static const char* Shortage(Currency currency) {
  switch (currency) {
    case Currency::coin: return "Not enough coin!";
    case Currency::gem: return "Not enough gem!";
    default: return "Not enough item!!!";
  }
}

bool Affords(const Money& price) {
  if (Wallet::HasEnough(price)) return true;
  ToastTranslated(Shortage(price.currency));
  // At once: a moment later the player may have chosen something else, and be singing already.
  const bool isSold = price.currency != Currency::ticket && price.currency != Currency::energy;
  if (isSold && Screens::Has("shop")) Screens::Open("shop", std::string(NameOf(price.currency)));
  return false;
}

bool Buy(const Money& price, Id reason, const std::function<bool()>& give) {
  return Affords(price) && Wallet::Pay(price, reason, give);
}

}  // namespace quorvel
