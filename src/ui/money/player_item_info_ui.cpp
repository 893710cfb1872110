/*
 * Writes the count and icon of an item, and for energy also follows the count as it refills.
 * SetItemInfo leaves the old item, fills up a new player, writes the first numbers and then
 * listens to PlayerInfoController, whose updates arrive in OnItemUpdate.
 */
#include "ui/money/player_item_info_ui.h"

#include <algorithm>

#include "core/format.h"
#include "core/time/time_helper.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"
#include "online/client/player_info_controller.h"

namespace quorvel {

REGISTER(PlayerItemInfoUI)
REGISTER(PlayerEnergyItemInfoUI)

void PlayerItemInfoUI::SetItemInfo(const ItemCountInfo& info) {
  itemCountText->SetText(std::to_string(info.count));
  itemIcon->picture = info.icon.Picture();
}

// ---- energy ----

void PlayerEnergyItemInfoUI::SetItemInfo(const ItemMaster& shown) {
  // Before the item changes, since the callback is registered under the old id.
  StopListening();
  item = shown;
  const int count = FillUp();
  PlayerItemInfoUI::SetItemInfo({item.id, item.icon, count});
  // Only full or not full counts here. The 1 stands for not full, and the countdown it writes is
  // cleared on the next line.
  OnItemUpdate(count, count < PlayerInfoController::GetMaxNum(item) ? 1 : 0);
  refillTimeText->SetText("");
  Listen();
  PlayerInfoController::Instance().StartItemRefillTimer(item);
}

// Whoever never had any begins with all of it.
int PlayerEnergyItemInfoUI::FillUp() const {
  const int count = PlayerData::GetPlayerItem(item.id);
  // Below 0 means that nothing was stored yet. A 0 is energy used up, and stays.
  if (count >= 0) return count;
  const int most = PlayerInfoController::GetMaxNum(item);
  PlayerData::SetPlayerItem(item.id, most);
  PlayerData::SetLastTimeUseItem(item.id, TimeHelper::GetNow());
  return most;
}

void PlayerEnergyItemInfoUI::Listen() {
  // Enabled may come before there is an item, and an item may come while this is hidden. Whichever
  // is second registers.
  if (item.id.empty() || !Owner().IsActiveInScene()) return;
  PlayerInfoController::Instance().RegisterItemUpdateCallback(
      item.id, this, [this](int count, int secondsToFull) { OnItemUpdate(count, secondsToFull); });
}
void PlayerEnergyItemInfoUI::StopListening() {
  if (!item.id.empty()) PlayerInfoController::Instance().UnregisterItemUpdateCallback(item.id, this);
}

static std::string Countdown(int seconds) {
  // 3599 seconds give 59:59, and 3600 give 01:00:00.
  const int minutes = seconds / 60;
  return seconds < 3600 ? Format("{0:D2}:{1:D2}", minutes, seconds % 60)
                        : Format("{0:D2}:{1:D2}:{2:D2}", minutes / 60, minutes % 60, seconds % 60);
}

void PlayerEnergyItemInfoUI::OnItemUpdate(int count, int secondsToFull) {
  const int most = PlayerInfoController::GetMaxNum(item);
  const bool isFull = secondsToFull < 1;
  refillTimeText->SetText(isFull ? "" : Countdown(secondsToFull));
  // When full, 4 of 5 is written as 5/5, but 7 of 5 stays 7/5.
  itemCountText->SetText(Key(isFull ? std::max(count, most) : count, "/", most));
  if (fillImage)
    fillImage->amount = isFull || most < 1 ? 1 : std::clamp(float(count) / float(most), 0.f, 1.f);
}

}  // namespace quorvel
