#include "catalogue/play.h"

#include "engine/assets/assets.h"

namespace quorvel {

void Play::SetSong(SongPtr other) {
  song = std::move(other);
  stageOf = musicOf = nullptr;
}

// Notes that rise are opened for each song. Until then its notes fall.
Play Play::Then(SongPtr next) const {
  Play play = *this;
  play.SetSong(std::move(next));
  const bool isClosed =
      play.song && mode == GameMode::FreePlayNoteUp && !play.song->IsNoteUpUnlocked(GameMode::FreePlay);
  if (isClosed) play.mode = GameMode::FreePlay;
  return play;
}

bool Play::HasScene() const { return Assets::Has("scenes/" + Scene() + ".json"); }

}  // namespace quorvel
