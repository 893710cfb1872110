// What has been hit and missed so far, as a match against somebody else counts it.
#pragma once
#include "core/quorvel.h"

namespace quorvel {

enum class Judgement;

class IGamePlayStats {
 public:
  virtual ~IGamePlayStats() = default;

  virtual int Perfect() const = 0;
  virtual int Good() const = 0;
  virtual int Cool() const = 0;
  virtual int Miss() const = 0;
  virtual int Hit() const = 0;
  virtual int TotalNotes() const = 0;
  virtual int TotalPlayedNotes() const = 0;
  virtual int TotalPlayedNotesNotCombined() const = 0;
  virtual int TotalUncombinedNotes() const = 0;
  virtual int Score() const = 0;
  virtual int RewardScore() const = 0;
  virtual int PerfectContinueCount() const = 0;
  virtual float Accuracy() const = 0;
  virtual float PerfectAccuracy() const = 0;

  virtual void SetPerfect(int count) = 0;
  virtual void SetGood(int count) = 0;
  virtual void SetCool(int count) = 0;
  virtual void SetMiss(int count) = 0;
  virtual void SetHit(int count) = 0;
  virtual void SetTotalPlayedNotes(int count) = 0;
  virtual void SetTotalPlayedNotesNotCombined(int count) = 0;
  virtual void SetTotalUncombinedNotes(int count) = 0;
  virtual void SetScore(int score) = 0;
  virtual void SetRewardScore(int score) = 0;
  virtual void SetPerfectContinueCount(int count) = 0;

  virtual int UpdateRewardScore(Judgement judgement) = 0;
};

// What the scoreboard of such a match keeps for one side, beside its score and combo.
struct MatchCounts {
  int perfect = 0, good = 0, cool = 0, miss = 0, hit = 0;
  int totalNotes = 0, totalPlayedNotes = 0;  // a note that stands for several counts as many
  int totalPlayedNotesNotCombined = 0, totalUncombinedNotes = 0;
  int rewardScore = 0;
};

}  // namespace quorvel
