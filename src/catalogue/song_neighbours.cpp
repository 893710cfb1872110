#include "catalogue/song_neighbours.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/texts/format_utils.h"
#include "core/values/game_static.h"
#include "core/values/player_data.h"
#include "engine/store/files.h"

namespace quorvel {

static const SongPtrs& Songs() { return LevelController::ins->listSong(); }

// ---- beside a song ----

static SongPtr Neighbour(Id song, int places) {
  const auto place = LevelController::ins->IndexOf(song);
  if (!place || *place + places < 0 || *place + places >= std::ssize(Songs())) return nullptr;
  return Songs()[std::size_t(*place + places)];
}
SongPtr SongNeighbours::getNextSong(Id song) { return Neighbour(song, 1); }
SongPtr SongNeighbours::getPreviousSong(Id song) { return Neighbour(song, -1); }

static int StarsOf(const SongPtr& song) { return song ? GameStatic::getHighScoreStar(song->id) : 0; }
int SongNeighbours::getStarOfNextSong(Id song) { return StarsOf(getNextSong(song)); }
int SongNeighbours::getStarOfLastSong(Id song) { return StarsOf(getPreviousSong(song)); }

// ---- open and closed ones ----

static SongPtrs With(bool isOpen, GameMode mode) {
  SongPtrs songs = Songs();
  std::erase_if(songs, [&](auto& song) { return PlayerData::IsSongUnlocked(mode, song->id) != isOpen; });
  return songs;
}
SongPtrs SongNeighbours::getListSongUnLocked(GameMode mode) { return With(true, mode); }
SongPtrs SongNeighbours::getListSongLocked(GameMode mode) { return With(false, mode); }

int SongNeighbours::getFirstSongLock(GameMode mode) {
  const SongPtrs closed = getListSongLocked(mode);
  if (closed.empty()) return 0;
  return std::max(0, int(std::ranges::find(Songs(), closed.front()) - Songs().begin()) - 1);
}

std::vector<std::string> SongNeighbours::getListSongIDToUnlock(GameMode mode, Id except, int count) {
  std::vector<std::string> ids;
  for (auto& song : getListSongLocked(mode))
    if (song->id != except && std::ssize(ids) < count) ids.push_back(song->id);
  return ids;
}

// ---- files ----

static bool HasFile(const std::string& folder, const std::string& name) {
  std::error_code ignored;
  return IsFileName(name) && std::filesystem::exists(DataFolder() / folder / name, ignored);
}

bool SongNeighbours::hasSongData(Id song) {
  std::vector<std::string> ids;
  for (auto& each : Songs()) ids.push_back(each->id);
  return FormatUtils::ContainsIgnoreCase(ids, song) || HasFile("", song + ".json");
}
bool SongNeighbours::HasSongAudioFile(const Song& song) {
  return HasFile("MusicData", song.GetFileId() + ".mp3");
}

}  // namespace quorvel
