// What buttons with a price do. Whoever has too little is told so, and led to the shop where there is one.
//
//   if (Buy({Currency::coin, 200}, "look", [&] { return kind->Unlock(id); })) PlayUnlockSound();
#pragma once
#include "economy/wallet.h"

namespace quorvel {

bool Affords(const Money& price);
bool Buy(const Money& price, Id reason, const std::function<bool()>& give);  // as Wallet::Pay

}  // namespace quorvel
