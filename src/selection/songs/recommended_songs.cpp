#include "selection/songs/recommended_songs.h"

#include "catalogue/level_controller.h"
#include "catalogue/song_neighbours.h"
#include "selection/songs/song_ui.h"

namespace quorvel {

REGISTER(RecommendedSongs)

// Behind the song that follows there is something to wish for: the next one that is still closed.
static SongPtrs SongsAfter(const Song& sung) {
  const auto& level = *LevelController::ins;
  SongPtrs songs = level.songs.GetListSongRecommend(sung);
  if (songs.empty()) return songs;
  for (auto& id : SongNeighbours::getListSongIDToUnlock(level.gameMode(), songs.front()->id, 1)) {
    const SongPtr closed = level.songs.GetSong(id);
    std::erase(songs, closed);
    songs.insert(songs.begin() + 1, closed);
  }
  return songs;
}

void RecommendedSongs::Created() {
  const SongPtr sung = LevelController::ins->presentPlay.song;
  if (!sung) return;
  for (auto& song : SongsAfter(*sung)) {
    Object& cell = Object::Copy(*songPrefab, &Owner());
    cell.name = song->id;
    cell.SetActive(true);
    cell.Get<SongUI>()->SetInfo(song);
  }
}

}  // namespace quorvel
