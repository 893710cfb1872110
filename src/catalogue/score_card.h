// What a song has brought so far.
#pragma once
#include <string>
#include <vector>

#include "catalogue/judgement.h"

namespace quorvel {

struct ScoreCard {
  int perfectCount = 0, goodCount = 0, coolCount = 0, badCount = 0;
  int missCount = 0;  // missed notes and wrong presses
  int combo = 0;      // notes met since the last miss, however badly
  int bestCombo = 0;
  int score = 0;                  // never below 0
  std::vector<int> pressedLanes;  // each of them once

  void Count(Judgement judgement);
  void CountMiss();
  void AddPressedLane(int lane);

  int GetScoreTouchedBonus(Judgement judgement) const;  // the combo counts only for a perfect one

  int TotalNote() const { return perfectCount + goodCount + coolCount + badCount + missCount; }
  int ClearPercent() const;  // of the notes that were hit better than badly

  // In percent, cut off behind the second decimal: nobody reaches 100 with a mistake.
  float GetAccuracy() const;                 // 100 before the first note
  float GetPerfectPercent(int notes) const;  // of so many notes of the player's that have gone by
  int GetTopPercent(int notes) const;        // the player belongs to the best so many of a hundred
  std::string GetAccuracyRating() const;     // "S+", "S", "A" to "F", "X"
  std::string GetRatingFC() const;           // "SFC", "GFC", "FC", "SDCB", "Clear"; "?" before the first note
  std::string RatingText() const;            // the same, in the player's words
};

}  // namespace quorvel
