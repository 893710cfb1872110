// What others see of a player: the profile.
#pragma once
#include "core/player_data.h"

namespace quorvel {

struct PlayerInfoController {
  // The song that is sung most often is the player's favourite one.
  static void CountTimePlaySong(const std::string& songId) {
    PlayerData::SetTimesPlayed(songId, PlayerData::GetTimesPlayed(songId) + 1);
  }
};

}  // namespace quorvel
