/*
 * Keeps lists of songs as ids joined by commas, each list under one key of the preferences.
 */
#include "core/values/game_static.h"

#include "core/id_list.h"
#include "engine/driver/engine.h"
#include "engine/objects/json_tree.h"

namespace quorvel {

std::vector<std::string> GameStatic::getListLastSongsUnlock() {
  return SplitIds(Kept<std::string>("last_songs_unlock"));
}

void GameStatic::setLastSongsUnlock(Id song) {
  auto songs = getListLastSongsUnlock();
  // With a limit of 3, "a,b,c" and a new "d" become "b,c,d". One id leaves per call, so a longer
  // list keeps its length.
  if (!songs.empty() && int(songs.size()) >= GameConfig.NUMBER_SONG_LAST_UNLOCK) songs.erase(songs.begin());
  songs.push_back(song);
  setListLastSongsUnlock(JoinIds(songs));
}

JsonValue GameStatic::getSongInfo(Id song) {
  return ReadJsonTree(Kept<std::string>("song_info_" + song)).root;
}

void GameStatic::addSongExtra(Id song) {
  const std::string songs = getListSongsExtra();
  setListSongsExtra(songs.empty() ? song : songs + "," + song);
  SetRecentAddNewSongsFlag(1);
}

void GameStatic::openStore() { OpenLink(GameConfig.GAME_URL()); }

}  // namespace quorvel
