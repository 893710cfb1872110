// Two people who sing one song against each other: what each of them has earned, and who wins. The one who
// has fewer notes to sing gets more for each, so that two who sing without a fault are equal.
#pragma once
#include "catalogue/judgement.h"
#include "charts/note.h"
#include "engine/draw/picture.h"

namespace quorvel {

// Charts give the player's side more to do than the other one. What follows soonest there is left out, until
// both have to hurry as much: or the seat would win, and not the singing.
void EvenOut(const Notes& notes);

// How a chart's notes are dealt, and what a hit counts for each of the two.
struct TwoVimmerChartSplit {
  TwoVimmerChartSplit(const Notes& notes, bool areSidesSwapped, float boxSpeed);

  int totalUnits = 0, totalNotes = 0;  // a long note has more units the longer it is
  int firstUnits = 0, firstNotes = 0;  // of the player's character
  int secondUnits = 0, secondNotes = 0;
  double firstMultiplier = 1, secondMultiplier = 1;
};

struct TwoVimmerPlayerStats {
  TwoVimmerPlayerStats(int player, int units, int notes, PicturePtr singer, double multiplier);

  void AddNoteResult(int units, Judgement judgement);
  void RegisterMiss();  // also of a press on nothing
  std::string ToString() const;

  std::string id, name, tag;  // "Player 1", "P1"
  PicturePtr icon;
  int totalUnits, totalNotes;
  int misses = 0, hits = 0;
  int perfects = 0, goods = 0, cools = 0, bads = 0;
  float unitValue;
  int points = 0, streak = 0;
  double scoreMultiplier;
  int score = 0;  // all points with the multiplier. Rounded only here, or it would be gone again
};

ENUM(TwoVimmerOutcome, Draw, FirstPlayerWin, SecondPlayerWin)

struct TwoVimmerMatch {
  TwoVimmerPlayerStats first, second;  // first sings the player's character
  TwoVimmerOutcome outcome = TwoVimmerOutcome::Draw;

  TwoVimmerPlayerStats& Of(bool isOpponent) { return isOpponent ? second : first; }
  float Share() const;  // of all points that the first one has
  TwoVimmerOutcome DecideWinner();
};
using TwoVimmerMatchPtr = std::shared_ptr<TwoVimmerMatch>;

}  // namespace quorvel
