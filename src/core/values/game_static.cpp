#include "core/values/game_static.h"

#include "core/id_list.h"

namespace quorvel {

void GameStatic::countTotalNumberSongUnlock() {
  const std::string key = "total_number_song_unlock";
  Keep(key, Kept<int>(key) + 1);
}

std::vector<std::string> GameStatic::getListLastSongsUnlock() {
  return SplitIds(Kept<std::string>("last_songs_unlock"));
}

void GameStatic::setLastSongsUnlock(Id song) {
  auto songs = getListLastSongsUnlock();
  if (!songs.empty() && int(songs.size()) >= GameConfig.NUMBER_SONG_LAST_UNLOCK) songs.erase(songs.begin());
  songs.push_back(song);
  Keep("last_songs_unlock", JoinIds(songs));
}

}  // namespace quorvel
