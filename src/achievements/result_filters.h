// How well a song was sung. A challenge shows these while it is sung, and ends with the first that cannot be
// met any more.
#pragma once
#include "achievements/achievement_filter.h"

namespace quorvel {

// Of texts about a limit: broken, and kept.
inline constexpr const char* AchievementTextColors[] = {"#FF0000", "#00FF00"};

// A number of the result, held against a limit.
struct ThresholdFilter : RecordFilter {
  CompareMode compareModes = CompareMode::LESS_THAN;

  struct Threshold {
    const char* label;  // of the texts
    double limit, reached;
    bool isPercent = false;
  };
  virtual Threshold Of(const MatchRecorder& record) const = 0;

  bool Matches(const MatchRecorder& record) override;
  std::string Description() const override;
  bool IsFailed(const MatchRecorder& record) const override;
  std::string GetResultText(const MatchRecorder& record) const override;

  FIELDS(ThresholdFilter, RecordFilter, compareModes)
};

struct ScoreFilter : ThresholdFilter {
  int score = 0;
  Threshold Of(const MatchRecorder& record) const override {
    return {"Score", double(score), double(record.Score())};
  }
  FIELDS(ScoreFilter, ThresholdFilter, score)
};
struct PerfectFilter : ThresholdFilter {
  int perfect = 0;
  Threshold Of(const MatchRecorder& record) const override {
    return {"Perfect", double(perfect), double(record.PerfectCount())};
  }
  FIELDS(PerfectFilter, ThresholdFilter, perfect)
};
struct GoodFilter : ThresholdFilter {
  int good = 0;
  Threshold Of(const MatchRecorder& record) const override {
    return {"Good", double(good), double(record.GoodCount())};
  }
  FIELDS(GoodFilter, ThresholdFilter, good)
};
struct CoolFilter : ThresholdFilter {
  int cool = 0;
  Threshold Of(const MatchRecorder& record) const override {
    return {"Cool", double(cool), double(record.CoolCount())};
  }
  FIELDS(CoolFilter, ThresholdFilter, cool)
};
struct MissFilter : ThresholdFilter {
  int totalMiss = 0;
  Threshold Of(const MatchRecorder& record) const override {
    return {"Miss", double(totalMiss), double(record.MissCount())};
  }
  std::string Description() const override;
  static MissFilter UnlimitMissFilter();
  FIELDS(MissFilter, ThresholdFilter, totalMiss)
};
struct AccuracyFilter : ThresholdFilter {
  float accuracy = 0;  // in percent
  Threshold Of(const MatchRecorder& record) const override {
    return {"Accuracy", accuracy, record.Accuracy(), true};
  }
  bool IsFailed(const MatchRecorder&) const override { return false; }  // it can rise again
  FIELDS(AccuracyFilter, ThresholdFilter, accuracy)
};

// Among the best so many of a hundred players. Two at one device belong to nobody's.
struct TopPercentFilter : RecordFilter {
  float rating = 0;
  bool Matches(const MatchRecorder& record) override { return IsIn(record); }
  std::string Description() const override;
  std::string GetResultText(const MatchRecorder& record) const override;
  virtual bool IsIn(const MatchRecorder& record) const;
  virtual float Percent() const { return rating; }
  FIELDS(TopPercentFilter, RecordFilter, rating)
};
struct MaxTopPercentFilter : TopPercentFilter {
  bool IsIn(const MatchRecorder& record) const override;
  float Percent() const override { return 1; }
  FIELDS(MaxTopPercentFilter, TopPercentFilter)
};

}  // namespace quorvel
