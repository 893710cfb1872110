// Where the notes are in time. One rule holds at every moment of a song: a note of chart time s stands on the
// perfect line when the song's position is s + NoteDelay(). Whoever places, moves or judges notes reads it
// here.
#pragma once
#include <algorithm>

#include "core/quorvel.h"
#include "core/values/game_config.h"

namespace quorvel {

struct NoteClock {
  float timeMoving = 1;            // seconds that a note takes from the spawn line to the perfect line
  float currentTimePlayNote = 0;   // since notes began to move; it anchors their container
  float currentTimeSpawnLine = 0;  // chart time at the spawn line, before the delays
  float musicLeadTimeLeft = 0;     // until the music starts
  float noteTimeDelayMs = 0;       // the player's latency setting: it moves notes, never the sound
  float mapOffsetMs = 0;           // the stage's own

  // Before the music starts the song stands that much before its position.
  float SongTime(float position) const { return position - std::max(0.f, musicLeadTimeLeft); }

  void SetSpawnLine(float position) { currentTimeSpawnLine = SongTime(position) + timeMoving; }

  // Music is heard that long after the position it reports, and notes follow the ear.
  float NoteDelay() const {
    return GameConfig.DELAY_TIME_PLAY_MUSIC + GameConfig.DELAY_TIME_CUSTOM_DEFAULT +
           (noteTimeDelayMs + mapOffsetMs) / 1000;
  }
};

}  // namespace quorvel
