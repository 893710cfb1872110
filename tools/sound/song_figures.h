// What can be counted about a song without hearing it: whether its tune can be sung, and what its charts ask
// of the hands.
#pragma once
#include <array>
#include <vector>

#include "chart_notes.h"
#include "ear.h"

namespace sound {

constexpr double shortestSong = 60, longestSong = 100;  // seconds

// Of everything that both singers sing. Parts of a whole go from 0 to 1.
struct TuneFigures {
  int notes = 0;
  double steps = 0, leaps = 0;  // intervals of one or two semitones, and of more; the rest repeats
  double chordTones = 0;        // notes that belong to the chord below them
  double playersBars = 0;       // in which the player sings
  int lowest = 0, highest = 0;  // keys of the player
  double longestWait = 0;       // seconds in which the player has nothing to sing, between two notes
  double endsBefore = 0;        // seconds from the last note to the end
  int hooks = 0;                // times that one hears how the chorus begins
  int returning = 0;            // bars that were sung note for note before
  double sameWords = 0;         // part of them
  double pushed = 0;            // notes that begin between two beats and are held across the next one
  double running = 0;    // notes in the middle of a run: as long as both neighbours, and a step from each
  double lift = 0;       // semitones by which the player's first chorus lies above all that came before
  double previewed = 0;  // part of the preview that is the chorus
  int sameDrums = 0;     // bars in a row in which they play the same
  int rise = 0;          // semitones by which the player gets higher in the last chorus than in the first
  double newDrums = 0;   // part of the last chorus in which they play otherwise than in the first
};

// Of the notes that the player hits.
struct ChartFigures {
  static constexpr int parts = 4;
  int notes = 0;
  double firstPress = 0;                  // seconds
  std::array<double, parts> perSecond{};  // in the densest four seconds of each quarter of the song
  double mean = 0;                        // notes a second while the player has the turn
  double offBeat = 0;                     // part of the notes that fall between the beats
  double follows = 0;                     // part of the steps from arrow to arrow that go as the tune does
  double busierHand = 0;                  // part of the notes that lie on its side
  double sameLane = 0;             // the shortest time in seconds that a finger has from one note to the next
  int doubles = 0, pairs = 0;      // notes with a second arrow, and how many pairs of lanes they use
  int holds = 0, besideHolds = 0;  // held notes, and taps while another finger holds
  int returning = 0;               // bars that were sung note for note before
  double sameArrows = 0;           // part of them, but for taps beside a held note
};

// Of the notes that nobody sings: how many there are, and how many one hardly hears.
struct TapFigures {
  int taps = 0, faint = 0;
};

TuneFigures MeasureTune(const Score& score);
ChartFigures MeasureChart(const Score& score, Level level);
TapFigures MeasureTaps(const Score& score, Level level, const std::map<std::string, Strokes>& heard);

}  // namespace sound
