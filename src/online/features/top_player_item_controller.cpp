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
  avatarId = player.avatarId;
  PlayerInfoController::GetAvatarIcon(
      avatarId, [self = Ref<TopPlayerItemController>(*this), id = avatarId](const PicturePtr& picture) {
        if (self && self->avatar && self->avatarId == id) self->avatar->picture = picture;
      });
}

}  // namespace quorvel
