// Filters over other filters: all of them, one of them, or how often they were met.
#pragma once
#include "achievements/achievement_filter.h"

namespace quorvel {

// All of them. What comes behind one that fails is not asked, and so counts nothing.
struct CombinedFilter : BaseAchievementFilter {
  AchievementFilters filters;

  bool check(const IAchievementCondition& condition) override;
  std::string Description() const override;
  bool IsFailed(const MatchRecorder& record) const override;
  std::string GetResultText(const MatchRecorder& record) const override;

  FIELDS(CombinedFilter, BaseAchievementFilter, filters)
};

// One of several ways to do it.
struct OrFilter : BaseAchievementFilter {
  std::vector<std::shared_ptr<CombinedFilter>> orCollection;

  bool check(const IAchievementCondition& condition) override;
  std::string Description() const override;
  bool IsFailed(const MatchRecorder& record) const override;
  std::string GetResultText(const MatchRecorder& record) const override;

  FIELDS(OrFilter, BaseAchievementFilter, orCollection)
};

// One that says the words of others, and shows their picture.
struct BaseMultipleFilter : BaseAchievementFilter {
  AchievementFilters targets;

  quorvel::Icon Icon() const override;
  std::string ReplaceKeywords(const std::string& text) const override;

  FIELDS(BaseMultipleFilter, BaseAchievementFilter, targets)
};

ENUM(MultipleConditionMode, AND, OR)

struct MultipleFilter : BaseMultipleFilter {
  MultipleConditionMode ConditionMode{};
  bool check(const IAchievementCondition& condition) override;
  std::string Description() const override { return ""; }
  FIELDS(MultipleFilter, BaseMultipleFilter, ConditionMode)
};

// How often its targets were met together. Those that it shall count stand below it, never beside it.
struct BaseCountableFilter : BaseMultipleFilter {
  int count = 0;
  CompareMode compareModes{};

  virtual void IncrementCount() = 0;
  virtual int GetCurrentCount() const = 0;

  bool check(const IAchievementCondition& condition) override;
  std::string Description() const override;  // throws: the words of a count are the achievement's own
  AchievementProgress Progress() const override { return {GetCurrentCount(), count}; }

  FIELDS(BaseCountableFilter, BaseMultipleFilter, count, compareModes)
};
struct NoneVolatineCountableFilter : BaseCountableFilter {  // on all evenings together
  void IncrementCount() override;
  int GetCurrentCount() const override;
  FIELDS(NoneVolatineCountableFilter, BaseCountableFilter)
};
struct VolatineCountableFilter : BaseCountableFilter {  // before the game is closed
  int currentCount = 0;
  void IncrementCount() override { ++currentCount; }
  int GetCurrentCount() const override { return currentCount; }
  FIELDS(VolatineCountableFilter, BaseCountableFilter, currentCount)
};

}  // namespace quorvel
