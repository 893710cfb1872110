// What a player has sung, as others see it.
#pragma once
#include "core/servers/leaderboard_records.h"

namespace quorvel {

struct PlayerStatisticsData {
  int totalPP = 0;
  int maxPP = -1, favoriteSongCount = -1, favoriteBFCount = -1, favoriteGFCount = -1;
  std::string maxPPSongName = "???", favoriteSongName = "???";
  std::string favoriteBFId, favoriteGFId;

  explicit PlayerStatisticsData(const std::vector<PlayerInfoRowData>& rows);  // in any order
};

}  // namespace quorvel
