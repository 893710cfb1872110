// A standard chart file as records. Their names are the keys of the file.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

struct SectionNoteEntry {
  double time = 0;  // milliseconds, like the length
  int noteId = 0;
  double length = 0;
};
struct SectionNoteList {
  std::vector<SectionNoteEntry> entries;
};

// A section: some beats in which one side sings.
struct Note : Record {
  static constexpr bool hasUnlistedFields = true;  // what is below FIELDS has a shape of its own in the file

  int sectionBeats = 0, typeOfSection = 0;
  bool gfSection = false, altAnim = false, mustHitSection = false, changeBPM = false;
  int bpm = 0;

  FIELDS(Note, Record, sectionBeats, typeOfSection, gfSection, altAnim, mustHitSection, changeBPM, bpm)

  double lengthInSteps = 0;
  SectionNoteList sectionNotes;  // filled by tools that write charts; for play they are read as notes
};

struct Level : Record {
  std::string player1, gfVersion, gf;
  std::vector<Note> notes;
  std::string player2, player3, player4, splashSkin, song, needsVoices, arrowSkin, stage, validScore;
  float bpm = 0, speed = 0;

  FIELDS(Level, Record, player1, gfVersion, gf, notes, player2, player3, player4, splashSkin, song,
         needsVoices, arrowSkin, stage, validScore, bpm, speed)
};

struct LevelSong : Record {
  Level song;

  FIELDS(LevelSong, Record, song)
};

}  // namespace quorvel
