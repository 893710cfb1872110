#include "ui/money/buy.h"

#include "core/texts/text_translator.h"
#include "engine/objects/world.h"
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

// Unless the player has gone elsewhere in the meantime. Songs alone bring tickets and energy.
static std::function<void()> ToShop(Currency currency) {
  if (currency == Currency::ticket || currency == Currency::energy) return {};
  return [currency, scene = Ref<Object>(World::The().ActiveScene())] {
    if (scene && Screens::Has("shop")) Screens::Open("shop", std::string(NameOf(currency)));
  };
}

bool Affords(const Money& price) {
  if (Wallet::HasEnough(price)) return true;
  ToastManager::Instance().showToast(Translated(Shortage(price.currency)), false, ToShop(price.currency));
  return false;
}

bool Buy(const Money& price, Id reason, const std::function<bool()>& give) {
  return Affords(price) && Wallet::Pay(price, reason, give);
}

}  // namespace quorvel
