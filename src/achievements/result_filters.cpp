/*
 * Judges a song by its numbers, while it is sung or afterwards. ThresholdFilter takes the reached
 * number, the limit, the label and the percent flag from Of, and derives the match, the failure
 * and the words from these. The filters for the best players look at TopPercent and the game mode
 * instead. The data rules at the top return an empty text for good data and otherwise the
 * complaint.
 */
#include "achievements/result_filters.h"

#include <limits>

#include "core/data/data_check.h"
#include "core/format.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"

namespace quorvel {

REGISTER(ScoreFilter)
REGISTER(PerfectFilter)
REGISTER(GoodFilter)
REGISTER(CoolFilter)
REGISTER(MissFilter)
REGISTER(AccuracyFilter)
REGISTER(TopPercentFilter)
REGISTER(MaxTopPercentFilter)

static const DataRule<MissFilter> misses([](const MissFilter& filter) {
  return filter.totalMiss < 0 ? "totalMiss: nobody misses less than nothing" : std::string();
});
static const DataRule<AccuracyFilter> accuracies([](const AccuracyFilter& filter) {
  const bool isPart = filter.accuracy >= 0 && filter.accuracy <= 100;
  return isPart ? std::string() : "accuracy: it goes from 0 to 100";
});

// ---- limits ----

static std::string Written(double number, bool isPercent) {
  return isPercent ? TextUtils::FormatPercent(number, "0.##") : TextUtils::FormatThousands(number);
}

bool ThresholdFilter::Matches(const MatchRecorder& record) {
  const Threshold number = Of(record);
  return CommonUtils::Compare(compareModes, number.reached, number.limit);
}

// All these numbers only grow.
bool ThresholdFilter::IsFailed(const MatchRecorder& record) const {
  const Threshold number = Of(record);
  if (compareModes == CompareMode::MORE_THAN) return false;
  // With a limit of 5, LESS_THAN is lost at 5. EQUALS is met at 5 and lost at 6, while anything
  // below 5 may still get there.
  return compareModes == CompareMode::LESS_THAN ? number.reached >= number.limit
                                                : number.reached > number.limit;
}

std::string ThresholdFilter::GetResultText(const MatchRecorder& record) const {
  const auto [label, limit, reached, isPercent] = Of(record);
  const bool isMet = CommonUtils::Compare(compareModes, reached, limit);
  const std::string goal = Format("{0} {1} {2}", Translated(label),
                                  CommonUtils::CompareModeSymbol(compareModes), Written(limit, isPercent));
  // The colour is more than looks: ChallengeAchievement searches the text for these same
  // AchievementTextColors to recolour it and to choose the sign before it.
  return Format("<color={0}>{1}</color>", AchievementTextColors[isMet],
                Translated("{0}: {1}", goal, Written(reached, isPercent)));
}

std::string ThresholdFilter::Description() const {
  // There is no song yet, so Of must cope with an empty record. The reached number is ignored
  // here.
  const Threshold number = Of({});
  return Format("{0} {1} {2}", Translated(number.label),
                CommonUtils::CompareModeSymbol(compareModes, AchievementTextColors[false]),
                Written(number.limit, number.isPercent));
}

std::string MissFilter::Description() const {
  // A limit of 0 gets these words whatever compareModes says.
  if (totalMiss < 1) return Translated("No miss");
  const std::string limit = ThresholdFilter::Description();
  // An exact number can also be missed from below: 4 misses do not meet a limit of 5, hence the
  // extra hint.
  if (compareModes != CompareMode::EQUALS) return limit;
  return limit + "\n" + Translated("Let notes go by on purpose: that is the trick.");
}

MissFilter MissFilter::UnlimitMissFilter() {
  MissFilter filter;
  filter.totalMiss = std::numeric_limits<int>::max();
  return filter;
}

// ---- the best players ----

static bool IsOnePlayers(const MatchRecorder& record) { return record.GetGameMode() != GameMode::TwoVimmer; }

bool TopPercentFilter::IsIn(const MatchRecorder& record) const {
  // The limit itself is outside: with a rating of 10, 9 percent is in and 10 is not.
  // MaxTopPercentFilter, in contrast, includes its 1.
  return rating > float(record.TopPercent()) && IsOnePlayers(record);
}
bool MaxTopPercentFilter::IsIn(const MatchRecorder& record) const {
  return record.TopPercent() <= 1 && IsOnePlayers(record);
}

std::string TopPercentFilter::Description() const {
  return Translated("Get into {0}% of top players", Percent());
}
std::string TopPercentFilter::GetResultText(const MatchRecorder& record) const {
  return Format("<color={0}>{1}</color>", AchievementTextColors[IsIn(record)],
                Translated("{0}% of top players", Percent()));
}

}  // namespace quorvel
