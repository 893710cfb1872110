// Names of notes and chords as a score writes them.
#pragma once
#include <string>
#include <vector>

namespace sound {

// "c4" is 60; "bb3", "c#5". Throws with the reason when it is no note.
int KeyOf(const std::string& note);

struct Chord {
  int root = 0;            // 0 is C
  int bass = 0;            // differs from the root in "C/E"
  std::vector<int> tones;  // semitones above the root, the root first
  int raised = 0;          // semitones by which its section stands above what is written
};

// "Dm", "Bb", "F#m7", "Gsus", "C/E".
Chord ChordOf(const std::string& name);

// The chord's tone closest above `floor`: neighbouring chords then lie close together, as a hand plays them.
int KeyAbove(int floor, int pitch);

}  // namespace sound
