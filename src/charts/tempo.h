// How fast a song goes at which time, and how its steps and beats are counted. A step is a quarter of a beat.
#pragma once
#include <optional>

#include "charts/level_song.h"
#include "charts/note.h"

namespace quorvel {

// One change of the tempo, in force from its start to its end.
struct BPMInfo : Record {
  static constexpr int openEnd = 999999;  // seconds, steps or beats: no song gets there

  float startTime = 0, endTime = 0;
  int fromBpm = 0, toBpm = 0;
  int curStepAtStartTime = 0, curBeatAtStartTime = 0;
  int curStepAtEndTime = 0, curBeatAtEndTime = 0;

  BPMInfo(float startTime, float endTime, int fromBpm, int toBpm)
      : startTime(startTime), endTime(endTime), fromBpm(fromBpm), toBpm(toBpm) {}
  std::string ToString() const;

  FIELDS(BPMInfo, Record, startTime, endTime, fromBpm, toBpm, curStepAtStartTime, curBeatAtStartTime,
         curStepAtEndTime, curBeatAtEndTime)
};

// In our own charts a change is a slope that ends at the note with the new tempo, in standard ones it is
// there at once. Steps and beats are counted with the tempo in which a slope begins.
enum class TempoStyle { slopes, jumps };

// Charts without a tempo are taken to go at 120.
inline float TempoOr120(float bpm) { return bpm < 1 ? 120 : bpm; }
inline float BeatLength(float bpm) { return 60 / TempoOr120(bpm); }  // seconds

std::vector<BPMInfo> BuildBpmChangesFromNotes(const Notes& notes, int bpm);  // notes in order of time
std::vector<BPMInfo> BuildBpmChangesFromSections(Level& song);  // gives sections without a length four beats

// What the tempo is on its way up or down a slope; `bpm` where no change is in force.
float BpmByTime(const std::vector<BPMInfo>& changes, TempoStyle style, float time, int bpm);

// What a song clock goes by at some time: this tempo since then, when the count stood there.
struct TempoNow {
  int bpm;
  float since;
  int step, beat;
};
std::optional<TempoNow> TempoAt(const std::vector<BPMInfo>& changes, TempoStyle style, float time);

}  // namespace quorvel
