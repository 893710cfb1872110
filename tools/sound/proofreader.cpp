#include "proofreader.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>

namespace sound {

namespace {

constexpr int octave = 12;

const char* Name(int key) {
  static constexpr std::array names = {"c", "c#", "d", "eb", "e", "f", "f#", "g", "ab", "a", "bb", "b"};
  return names[std::size_t(key % octave)];
}

double Together(const Note& a, const Note& b) {
  return std::min(a.step + a.length, b.step + b.length) - std::max(a.step, b.step);
}

bool IsHeard(const Note& note) {
  return note.length >= 4 || (std::fmod(note.step, 4) == 0 && note.length >= 2);
}

bool IsHarmony(const Track& track) {
  return (track.source == Source::Synth && track.sound != "rise") || track.source == Source::Font;
}

// The pitches that the band plays while the note begins.
std::set<int> ChordUnder(const Score& score, const Note& note) {
  constexpr double beginning = 4;
  Note start = note;
  start.length = std::min(note.length, beginning);
  std::set<int> pitches;
  for (const Track& track : score.tracks)
    for (const Note& other : track.notes)
      if (IsHarmony(track) && Together(start, other) > 0) pitches.insert(other.key % octave);
  return pitches;
}

std::string Place(const Score& score, const Note& note) {
  int step = int(note.step);
  return "bar " + std::to_string(step / score.StepsPerBar() + 1) + ", step " +
         std::to_string(step % score.StepsPerBar() + 1) + ": ";
}

void CheckAgainstBand(const Score& score, const Note& note, std::vector<Doubt>& doubts) {
  std::set<int> chord = ChordUnder(score, note);
  int pitch = note.key % octave;
  bool rubs = chord.contains((pitch + 1) % octave) || chord.contains((pitch + octave - 1) % octave);
  if (!IsHeard(note) || chord.contains(pitch) || !rubs) return;
  std::string band;
  for (int other : chord) band += std::string(" ") + Name(other);
  doubts.push_back({note.line, Place(score, note) + Name(pitch) + " against" + band});
}

void CheckAgainstSinger(const Score& score, const Note& note, const Track& other,
                        std::vector<Doubt>& doubts) {
  constexpr double unnoticed = 2;  // steps
  for (const Note& second : other.notes) {
    int interval = std::abs(note.key - second.key) % octave;
    bool rubs = interval == 1 || interval == 6 || interval == 11;
    if (rubs && Together(note, second) >= unnoticed)
      doubts.push_back(
          {note.line, Place(score, note) + Name(note.key) + " with the other singer's " + Name(second.key)});
  }
}

}  // namespace

std::vector<Doubt> Proofread(const Score& score) {
  std::vector<Doubt> doubts;
  for (const Track& track : score.tracks)
    for (const Note& note : track.notes) {
      if (track.source != Source::Voice) continue;
      CheckAgainstBand(score, note, doubts);
      for (const Track& other : score.tracks)
        if (track.side == Side::Player && other.side == Side::Opponent)
          CheckAgainstSinger(score, note, other, doubts);
    }
  return doubts;
}

}  // namespace sound
