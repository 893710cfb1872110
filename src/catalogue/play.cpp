#include "catalogue/play.h"

#include "core/modes.h"
#include "engine/assets/assets.h"

namespace quorvel {

// An event counts its weeks, since one of the catalogue may come twice.
static std::string WeekOf(const Song& song, const std::string& event) {
  return event.empty() ? song.weekId : std::to_string(song.week);
}

SongList Play::List() const {
  return {.mode = Of(mode).listOf, .event = event, .week = song ? WeekOf(*song, event) : ""};
}

bool Play::Counts() const { return !isBotPlay && !Of(mode).isPractice; }

GameMode Play::SungAs() const { return mode == GameMode::Challenge ? sungAs : mode; }

bool Play::IsInWeekOf(const Song& other) const { return WeekOf(*song, event) == WeekOf(other, event); }

void Play::SetSong(SongPtr other) {
  song = std::move(other);
  isSungAgain = false;
  stageOf = musicOf = nullptr;
  customAudioClip = customVoices = nullptr;
  customCharts.clear();
}

void Play::BringMusic(const std::string& title, const std::string& singer, ClipPtr music, ClipPtr voices,
                      std::vector<TextPtr> charts) {
  const auto own = std::make_shared<Song>("own-music", "", title, singer, "", "");
  own->songNameUnicode = title;
  own->singerUnicode = singer;
  own->hasVocal = bool(voices);
  own->unlock = true;
  own->week = 0;
  stageOf = std::exchange(song, own);
  customAudioClip = std::move(music);
  customVoices = std::move(voices);
  customCharts = std::move(charts);
  standsAlone = true;
}

// Notes that rise are opened for each song, and some songs have none. Those are sung as the list says.
Play Play::Then(SongPtr next) const {
  Play play = *this;
  play.SetSong(std::move(next));
  const GameMode usual = Of(mode).listOf;
  const bool mayRise = !play.song || (play.song->HasRisingNotes(mode) && play.song->IsNoteUpUnlocked(usual));
  if (usual != mode && !mayRise) play.mode = usual;
  return play;
}

std::string Play::Scene() const {
  return mode == GameMode::Challenge ? Of(sungAs).challenge : Of(mode).scene;
}

bool Play::HasScene() const { return Assets::Has("scenes/" + Scene() + ".json"); }

}  // namespace quorvel
