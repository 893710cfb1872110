// A song as written: who sings and plays which note when, how fast, and what happens on the stage.
// assets/README.md describes the text format.
#pragma once
#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "harmony.h"
#include "timeline.h"

namespace sound {

struct Note {
  double step = 0, length = 1;  // in steps
  int key = 60;
  double velocity = 1;
  std::string syllable;
  int lane = -1;  // -1: the chart chooses
  bool accent = false;
  int line = 0;    // of the score
  int raised = 0;  // semitones by which its section stands above what is written

  int WrittenKey() const { return key - raised; }  // what returns is written alike
};

enum class Source { Drum, Synth, Font, Voice };
enum class Side {
  None,
  Opponent,
  Player
};  // of a singer; None sings along with the band and has no notes to hit

struct Track {
  std::string name;
  Source source = Source::Synth;
  std::string sound;  // the instrument, the drum or the singer
  Side side = Side::None;
  double loudness = -25;  // of the parts that sound, in LUFS
  double pan = 0, room = 0.15;
  int octave = 4;
  double strum = 0;  // milliseconds from one string of a chord to the next
  std::vector<Note> notes;
};

// Something that happens on the stage at a moment of the song.
struct StageEvent {
  // What it makes a thing of the stage do: {"on": …, "do": …, "with": …}
  struct Call {
    std::string on, action, with;
  };

  double step = 0;
  std::string name;
  std::array<std::string, 3> values;
  std::vector<Call> calls;
  double covers = 0;  // the lanes, for so many seconds: the player must rest meanwhile
  int line = 0;
};

// What a difficulty asks of the hands, as the song's author wants it.
struct Demand {
  double perSecond = 99;  // at most so many notes, at the end of the song; it begins with fewer
  bool doubles = false;   // accents take two arrows
  std::string beside;     // while one finger holds a long note, the others tap what this track plays
};

struct Score {
  std::string file, id, title, week, mod, stage, opponent, player = "pip", companion = "miri", added;
  Demand easy, normal, hard;
  std::string hellTrack;            // the instrument whose notes are played as well on the hardest chart
  std::map<std::string, int> head;  // the line of each of its words
  double speed = 1;                 // of the notes on the screen
  bool open = false;                // playable from the start
  bool talk = false;                // its singers have something to say first
  bool farewell = false;            // and when it is over
  std::string ending;               // what is seen then
  bool loop = false;                // background music that goes round without a seam
  // LUFS of the whole; none: as loud as all songs, or all loops.
  std::optional<double> master;
  int beatsPerBar = 4, bars = 0;
  Timeline timeline;
  std::vector<std::optional<Chord>> chords;  // one for each beat
  std::vector<Track> tracks;
  std::vector<StageEvent> events;
  double chorus = 0, chorusEnd = 0;          // in steps: where it is heard first
  double lastChorus = 0, lastChorusEnd = 0;  // and where it comes for the last time

  int StepsPerBar() const { return beatsPerBar * stepsPerBeat; }
  double Steps() const { return double(bars) * StepsPerBar(); }
  double Seconds() const { return timeline.Seconds(Steps()); }
  bool HasHell() const { return !hellTrack.empty(); }
};

// The song's id is the file's name without its leading number. Throws SourceError.
Score ReadScore(const std::string& file);

}  // namespace sound
