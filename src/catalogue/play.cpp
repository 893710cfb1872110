#include "catalogue/play.h"

#include "engine/assets/assets.h"

namespace quorvel {

void Play::SetSong(SongPtr other) {
  song = std::move(other);
  stageOf = musicOf = nullptr;
  customAudioClip = customVoices = nullptr;
  customCharts.clear();
}

// All that belongs to the tune of the song goes. By its id one finds the stage.
void Play::BringMusic(const std::string& title, const std::string& singer, ClipPtr music, ClipPtr voices,
                      std::vector<TextPtr> charts) {
  customAudioClip = std::move(music);
  customVoices = std::move(voices);
  customCharts = std::move(charts);
  standsAlone = true;
  auto named = std::make_shared<Song>(*song);
  named->songName = named->songNameUnicode = title;
  named->singer = named->singerUnicode = singer;
  named->speedMultipleEasy = named->speedMultiple = named->speedMultipleHard = named->speedMultipleHell = 1;
  named->startTime = named->endTime = 0;
  named->isDataSwap = false;
  named->StartAnimationTemplateId.clear();
  song = std::move(named);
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
