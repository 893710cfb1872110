/*
 * Condenses a player's typed rows into a total, the best and the favourite song, and the favourite
 * singers. Song ids become names only after the loop, so just the winners are looked up.
 */
#include "online/features/player_statistics_data.h"

#include "catalogue/level_controller.h"
#include "core/texts/text_utils.h"

namespace quorvel {

// A later version may know more songs.
static std::string SongName(const std::string& id) {
  const SongPtr song = LevelController::ins ? LevelController::ins->songs.GetSongOfAnyMode(id) : nullptr;
  return song ? song->songName : TextUtils::NameToShow(id);
}

PlayerStatisticsData::PlayerStatisticsData(const std::vector<PlayerInfoRowData>& rows) {
  auto keepBest = [](const PlayerInfoRowData& row, int& most, std::string& name) {
    // Only a higher score replaces the one kept, so the first of equals wins: starting from 0,
    // scores of 5, 9 and 9 end with the name of the first 9.
    if (row.score <= most) return;
    most = row.score;
    name = row.subData;
  };
  std::string bestSong, favoriteSong;
  for (auto& row : rows) switch (row.type) {
      // A total is not compared: if there are several such rows, the last one counts.
      case PlayerInfoRowType::TotalPP: totalPP = row.score; break;
      case PlayerInfoRowType::MaxPPOfSong: keepBest(row, maxPP, bestSong); break;
      case PlayerInfoRowType::FavoriteSong: keepBest(row, favoriteSongCount, favoriteSong); break;
      case PlayerInfoRowType::FavoriteCharacterBF: keepBest(row, favoriteBFCount, favoriteBFId); break;
      case PlayerInfoRowType::FavoriteCharacterGF: keepBest(row, favoriteGFCount, favoriteGFId); break;
    }
  if (!bestSong.empty()) maxPPSongName = SongName(bestSong);
  if (!favoriteSong.empty()) favoriteSongName = SongName(favoriteSong);
}

}  // namespace quorvel
