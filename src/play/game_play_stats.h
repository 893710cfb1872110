// What has been hit and missed so far, as a match against somebody else counts it.
#pragma once
#include "catalogue/score_card.h"

namespace quorvel {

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

// Those of a song that is being played here. Score and combo are those of its card.
class MatchStats : public IGamePlayStats {
 public:
  explicit MatchStats(ScoreCard& card) : card_(card) {}

  int Perfect() const override { return perfect_; }
  int Good() const override { return good_; }
  int Cool() const override { return cool_; }
  int Miss() const override { return miss_; }
  int Hit() const override { return hit_; }
  int TotalNotes() const override { return totalNotes; }
  int TotalPlayedNotes() const override { return totalPlayedNotes_; }
  int TotalPlayedNotesNotCombined() const override { return totalPlayedNotesNotCombined_; }
  int TotalUncombinedNotes() const override { return totalUncombinedNotes_; }
  int Score() const override { return card_.score; }
  int RewardScore() const override { return rewardScore_; }
  int PerfectContinueCount() const override;
  float Accuracy() const override;
  float PerfectAccuracy() const override;

  void SetPerfect(int count) override { perfect_ = count; }
  void SetGood(int count) override { good_ = count; }
  void SetCool(int count) override { cool_ = count; }
  void SetMiss(int count) override { miss_ = count; }
  void SetHit(int count) override { hit_ = count < 0 ? 0 : count; }
  void SetTotalPlayedNotes(int count) override { totalPlayedNotes_ = count; }
  void SetTotalPlayedNotesNotCombined(int count) override { totalPlayedNotesNotCombined_ = count; }
  void SetTotalUncombinedNotes(int count) override { totalUncombinedNotes_ = count; }
  void SetScore(int score) override { card_.score = score < 0 ? 0 : score; }
  void SetRewardScore(int score) override { rewardScore_ = score; }
  void SetPerfectContinueCount(int count) override { card_.combo = count; }

  int UpdateRewardScore(Judgement judgement) override;

  int totalNotes = 0;  // of the chart, on this side

 private:
  ScoreCard& card_;
  int perfect_ = 0, good_ = 0, cool_ = 0, miss_ = 0, hit_ = 0;
  int totalPlayedNotes_ = 0;  // a note that stands for several counts as many
  int totalPlayedNotesNotCombined_ = 0, totalUncombinedNotes_ = 0;
  int rewardScore_ = 0;
};

}  // namespace quorvel
