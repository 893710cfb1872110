// A planned event of a song. It comes due once: at a time, a step or a beat.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/quorvel.h"

namespace quorvel {

struct NoteEventData {
  std::string name;  // "2.5 - Lyric-Hey-", for developers
  int id = -1;       // with the tag and the side it finds the stage's items that answer
  std::string tag;
  std::string eventName, eventData1, eventData2, eventData3;
  bool mustHitSection = false;
  std::optional<float> startTime;       // seconds
  std::optional<int> curStep, curBeat;  // whichever of the three comes first
  bool isTrigger = false;               // its time has come

  // The same event, due then.
  NoteEventData AtTime(std::optional<float> seconds) const;
  NoteEventData AtStep(int step) const;
  NoteEventData AtBeat(int beat) const;

  bool IsDue(float time, std::optional<int> step, std::optional<int> beat) const;
  void Pass();  // marks it as done
};

}  // namespace quorvel
