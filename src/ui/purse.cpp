/*
 * Keeps the coin and gem labels up to date, formatting and writing a text only when its amount has
 * changed.
 */
#include "ui/purse.h"

#include "core/player_data.h"
#include "core/text_utils.h"
#include "engine/draw/label.h"

namespace quorvel {

REGISTER(Purse)

static void Show(Label& label, int& shown, int amount) {
  if (shown == amount) return;
  shown = amount;
  label.SetText(TextUtils::FormatThousands(amount));
}

void Purse::Frame() {
  // With 150 coins booked and 50 still flying, the label shows 100.
  Show(*coins, shownCoins, PlayerData::GetCoin() - coinsToCome);
  Show(*gems, shownGems, PlayerData::GetGem());
}

}  // namespace quorvel
