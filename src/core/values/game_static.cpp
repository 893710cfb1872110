#include "core/values/game_static.h"

#include <algorithm>

#include "core/id_list.h"
#include "engine/driver/engine.h"
#include "engine/store/files.h"

namespace quorvel {

std::vector<std::string> GameStatic::getListLastSongsUnlock() {
  return SplitIds(Kept<std::string>("last_songs_unlock"));
}

void GameStatic::setLastSongsUnlock(Id song) {
  auto songs = getListLastSongsUnlock();
  if (!songs.empty() && int(songs.size()) >= GameConfig.NUMBER_SONG_LAST_UNLOCK) songs.erase(songs.begin());
  songs.push_back(song);
  setListLastSongsUnlock(JoinIds(songs));
}

void GameStatic::addSongExtra(Id song) {
  std::string songs = getListSongsExtra();
  setListSongsExtra(songs.empty() ? song : songs + "," + song);
  SetRecentAddNewSongsFlag(1);
}

// ---- files ----

static bool HasFile(const std::string& folder, const std::string& name) {
  std::error_code ignored;
  return IsFileName(name) && std::filesystem::exists(DataFolder() / folder / name, ignored);
}
bool GameStatic::hasSongData(Id song) { return HasFile("", song + ".json"); }
bool GameStatic::HasSongAudioFile(Id audioFile) { return HasFile("MusicData", audioFile + ".mp3"); }

// ---- the song list ----

// The song that many places after the given one.
static std::optional<SongEntry> Neighbour(Id song, int places) {
  auto songs = PlayerData::Songs();
  auto found = std::ranges::find(songs, song, &SongEntry::id);
  if (found == songs.end()) return {};
  auto place = found - songs.begin() + places;
  if (place < 0 || place >= std::ssize(songs)) return {};
  return songs[std::size_t(place)];
}
std::optional<SongEntry> GameStatic::getNextSong(Id song) { return Neighbour(song, 1); }
std::optional<SongEntry> GameStatic::getPreviousSong(Id song) { return Neighbour(song, -1); }

static bool IsLocked(GameMode mode, const SongEntry& song) {
  return !PlayerData::IsSongUnlocked(mode, song.id);
}
std::vector<SongEntry> GameStatic::getListSongUnLocked(GameMode mode) {
  auto songs = PlayerData::Songs();
  std::erase_if(songs, [&](auto& song) { return IsLocked(mode, song); });
  return songs;
}
std::vector<SongEntry> GameStatic::getListSongLocked(GameMode mode) {
  auto songs = PlayerData::Songs();
  std::erase_if(songs, [&](auto& song) { return !IsLocked(mode, song); });
  return songs;
}

int GameStatic::getFirstSongLock(GameMode mode) {
  auto songs = PlayerData::Songs();
  auto first = std::ranges::find_if(songs, [&](auto& song) { return IsLocked(mode, song); });
  return first == songs.end() ? 0 : std::max(int(first - songs.begin()) - 1, 0);
}

std::vector<std::string> GameStatic::getListSongIDToUnlock(GameMode mode, Id except, int count) {
  std::vector<std::string> ids;
  for (auto& song : getListSongLocked(mode))
    if (song.id != except && int(ids.size()) < count) ids.push_back(song.id);
  return ids;
}

void GameStatic::openStore() { OpenLink(GameConfig.GAME_URL()); }

}  // namespace quorvel
