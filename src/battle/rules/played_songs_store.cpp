/*
 * Keeps the played songs as one text joined by commas, and reads it back before adding so that no
 * song stands there twice.
 */
#include "battle/rules/played_songs_store.h"

#include <algorithm>
#include <sstream>

namespace quorvel {

static constexpr const char* key = "PLAYED_SONGS";

std::vector<std::string> PlayedSongsStore::GetPlayedSongs() {
  std::vector<std::string> songs;
  std::istringstream all(Kept<std::string>(key));
  for (std::string song; std::getline(all, song, ',');) songs.push_back(song);
  return songs;
}

void PlayedSongsStore::AddPlayedSong(Id song) {
  const auto songs = GetPlayedSongs();
  // The comma goes first: ",a,b" reads back as an empty entry, a and b.
  if (std::ranges::find(songs, song) == songs.end()) Keep(key, Kept<std::string>(key) + "," + song);
}

}  // namespace quorvel
