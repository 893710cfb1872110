#include "achievements/result_filters.h"

#include <limits>

#include "core/format.h"
#include "core/texts/text_translator.h"

namespace quorvel {

REGISTER(ScoreFilter)
REGISTER(PerfectFilter)
REGISTER(GoodFilter)
REGISTER(CoolFilter)
REGISTER(MissFilter)
REGISTER(AccuracyFilter)
REGISTER(TopPercentFilter)
REGISTER(MaxTopPercentFilter)

// ---- limits ----

bool ThresholdFilter::Matches(const MatchRecorder& record) {
  const Threshold number = Of(record);
  return CommonUtils::Compare(compareModes, number.reached, number.limit);
}

// All these numbers only grow.
bool ThresholdFilter::IsFailed(const MatchRecorder& record) const {
  const Threshold number = Of(record);
  if (compareModes == CompareMode::MORE_THAN) return false;
  return compareModes == CompareMode::LESS_THAN ? number.reached >= number.limit
                                                : number.reached > number.limit;
}

std::string ThresholdFilter::GetResultText(const MatchRecorder& record) const {
  const auto [label, limit, reached, unit] = Of(record);
  const bool isMet = CommonUtils::Compare(compareModes, reached, limit);
  return Format("<color={0}>{1} {2} {3}{5}: {4}{5}</color>", AchievementTextColors[isMet], Translated(label),
                CommonUtils::CompareModeSymbol(compareModes), limit, reached, unit);
}

std::string ThresholdFilter::Description() const {
  const Threshold number = Of({});
  return Format("{0} {1} {2}{3}", Translated(number.label),
                CommonUtils::CompareModeSymbol(compareModes, AchievementTextColors[false]), number.limit,
                number.unit);
}

std::string MissFilter::Description() const {
  return totalMiss < 1 ? Translated("No miss") : ThresholdFilter::Description();
}

MissFilter MissFilter::UnlimitMissFilter() {
  MissFilter filter;
  filter.totalMiss = std::numeric_limits<int>::max();
  return filter;
}

// ---- the best players ----

static bool IsOnePlayers(const MatchRecorder& record) { return record.GetGameMode() != GameMode::TwoVimmer; }

bool TopPercentFilter::IsIn(const MatchRecorder& record) const {
  return rating > float(record.TopPercent()) && IsOnePlayers(record);
}
bool MaxTopPercentFilter::IsIn(const MatchRecorder& record) const {
  return record.TopPercent() <= 1 && IsOnePlayers(record);
}

std::string TopPercentFilter::Description() const {
  return Format(Translated("Get into {0}% of top players"), Percent());
}
std::string TopPercentFilter::GetResultText(const MatchRecorder& record) const {
  return Format("<color={0}>{1}</color>", AchievementTextColors[IsIn(record)],
                Format(Translated("{0}% of top players"), Percent()));
}

}  // namespace quorvel
