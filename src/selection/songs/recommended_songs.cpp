#include "selection/songs/recommended_songs.h"

#include "catalogue/level_controller.h"
#include "selection/songs/song_ui.h"

namespace quorvel {

REGISTER(RecommendedSongs)

void RecommendedSongs::Created() {
  const auto& level = *LevelController::ins;
  const SongPtr sung = level.presentPlay.song;
  if (!sung) return;
  for (auto& song : level.songs.GetListSongRecommend(*sung)) {
    Object& cell = Object::Copy(*songPrefab, &Owner());
    cell.name = song->id;
    cell.SetActive(true);
    cell.Get<SongUI>()->SetInfo(song);
  }
}

}  // namespace quorvel
