/*
 * Combines the answers of nested filters into one. Asking is not free of effects: the check of a
 * count raises its counter when its targets are met, so the order of filters and the early end of
 * all_of and any_of decide what gets counted. IsFailed and the texts take the same tree but leave
 * the counters alone.
 */
#include "achievements/combined_filters.h"

#include <algorithm>
#include <stdexcept>

#include "core/texts/text_translator.h"
#include "core/values/feature_storages.h"

namespace quorvel {

REGISTER(CombinedFilter)
REGISTER(OrFilter)
REGISTER(MultipleFilter)
REGISTER(NoneVolatineCountableFilter)
REGISTER(VolatineCountableFilter)

static auto Meets(const IAchievementCondition& condition) {
  return [&condition](auto& filter) { return filter->check(condition); };
}

// ---- all of them ----

bool CombinedFilter::check(const IAchievementCondition& condition) {
  // Without filters this is true, whereas a MultipleFilter without targets is never met.
  return std::ranges::all_of(filters, Meets(condition));
}
std::string CombinedFilter::Description() const {
  return InLines(
      filters, [](auto& filter) { return filter.Description(); }, " & ");
}
bool CombinedFilter::IsFailed(const MatchRecorder& record) const {
  return std::ranges::any_of(filters, [&](auto& filter) { return filter->IsFailed(record); });
}
std::string CombinedFilter::GetResultText(const MatchRecorder& record) const {
  return InLines(filters, [&](auto& filter) { return filter.GetResultText(record); });
}

// ---- one of them ----

bool OrFilter::check(const IAchievementCondition& condition) {
  // Stops at the first way that is met, so counts in later ways do not grow from this condition.
  return std::ranges::any_of(orCollection, Meets(condition));
}
static std::string InWays(const auto& ways, auto say) {  // "Miss < 3\nor Score > 900"
  return InLines(ways, say, ("\n" + Translated("or") + " ").c_str());
}
std::string OrFilter::Description() const {
  return InWays(orCollection, [](auto& way) { return way.Description(); });
}
bool OrFilter::IsFailed(const MatchRecorder& record) const {
  // Fails only when no way is left: with "Miss < 3 or Score > 900", three misses close the first
  // way, but the second stays open.
  return std::ranges::all_of(orCollection, [&](auto& way) { return way->IsFailed(record); });
}
std::string OrFilter::GetResultText(const MatchRecorder& record) const {
  return InWays(orCollection, [&](auto& way) { return way.GetResultText(record); });
}

// ---- others speak for them ----

quorvel::Icon BaseMultipleFilter::Icon() const {
  const auto seen = std::ranges::find_if(targets, &BaseAchievementFilter::IsAvatarAchievementFilter,
                                         [](auto& target) -> auto& { return *target; });
  return seen == targets.end() ? quorvel::Icon() : (*seen)->Icon();
}
std::string BaseMultipleFilter::ReplaceKeywords(const std::string& text) const {
  std::string replaced = text;
  for (auto& target : targets) replaced = target->ReplaceKeywords(replaced);
  return replaced;
}

bool MultipleFilter::check(const IAchievementCondition& condition) {
  if (targets.empty()) return false;
  return ConditionMode == MultipleConditionMode::AND ? std::ranges::all_of(targets, Meets(condition))
                                                     : std::ranges::any_of(targets, Meets(condition));
}

// ---- counts ----

bool BaseCountableFilter::check(const IAchievementCondition& condition) {
  // This also hits a count placed inside another filter, since an achievement gives its id only to
  // its own filters.
  if (achievementId.empty()) throw std::logic_error("Achievement id is not assigned!");
  if (targets.empty() || !std::ranges::all_of(targets, Meets(condition))) return false;
  // Counts first and compares afterwards, so the current condition is included: with 2 so far and
  // a count of 3, it compares 3 with 3.
  IncrementCount();
  return CommonUtils::Compare(compareModes, GetCurrentCount(), count);
}
std::string BaseCountableFilter::Description() const { throw std::logic_error("a count has no description"); }

int NoneVolatineCountableFilter::GetCurrentCount() const {
  return AchievementStorage::GetCounter(achievementId);
}
void NoneVolatineCountableFilter::IncrementCount() { AchievementStorage::IncreaseCounter(achievementId); }

}  // namespace quorvel
