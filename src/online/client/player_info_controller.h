// What others see of a player: the profile.
#pragma once
#include <functional>

#include "core/player_data.h"
#include "engine/draw/picture.h"

namespace quorvel {

struct PlayerInfoController {
  // The song that is sung most often is the player's favourite one.
  static void CountTimePlaySong(const std::string& songId) {
    PlayerData::SetTimesPlayed(songId, PlayerData::GetTimesPlayed(songId) + 1);
  }

  // One of the singers' heads. Pictures of the players' own lie on a server, which nobody asks yet.
  static void GetAvatarIcon(const std::string& avatarId, std::function<void(const PicturePtr&)> onLoaded,
                            std::function<void()> onFailed = {});
};

}  // namespace quorvel
