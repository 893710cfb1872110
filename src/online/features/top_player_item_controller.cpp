/*
 * Fills one row of the trophy board from a TopPlayer: rank 3 puts "3. " before the name, and a row
 * without an avatar image leaves the picture out.
 */
#include "online/features/top_player_item_controller.h"

#include "core/format.h"
#include "engine/draw/label.h"
#include "online/client/player_info_controller.h"

namespace quorvel {

REGISTER(TopPlayerItemController)

void TopPlayerItemController::Show(const TopPlayer& player) {
  playerName->SetText(Format("{0}. {1}", player.rank, player.name));
  totalTrophy->SetText(std::to_string(player.trophy));
  playerFrameBorderUI->SetFrame(player.frameId);
  if (avatar) PlayerInfoController::GetAvatarIcon(player.avatarId, *avatar);
}

}  // namespace quorvel
