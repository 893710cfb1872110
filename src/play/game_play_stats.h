// What one side of a match has hit and missed so far. A long note stands for several pieces, the longer the
// more.
#pragma once
#include "catalogue/score_card.h"

namespace quorvel {

class GamePlayStats {
 public:
  virtual ~GamePlayStats() = default;

  int Hit = 0, Miss = 0;                                          // pieces
  int Perfect = 0, Good = 0, Cool = 0;                            // notes
  int TotalNotes = 0, TotalPlayedNotes = 0;                       // pieces: in the chart, and gone by
  int TotalUncombinedNotes = 0, TotalPlayedNotesNotCombined = 0;  // notes
  int RewardScore = 0;

  virtual float Accuracy() const = 0;  // in percent; 100 before the first note
  float PerfectAccuracy() const;
  int PerfectContinueCount() const;                    // perfect hits in a row, as far as they count
  virtual int UpdateRewardScore(Judgement judgement);  // counts a hit, and gives what it earned

 protected:
  virtual int& Streak() = 0;
  virtual int Streak() const = 0;
};

// Of the song that is being played here. Its streak is the combo.
class MatchStats : public GamePlayStats {
 public:
  explicit MatchStats(ScoreCard& card) : card_(card) {}

  float Accuracy() const override;

 private:
  int& Streak() override { return card_.combo; }
  int Streak() const override { return card_.combo; }
  ScoreCard& card_;
};

}  // namespace quorvel
