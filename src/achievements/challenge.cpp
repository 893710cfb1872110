/*
 * Judges songs sung for the road of challenges and works out which stops are open. An achievement
 * gathers its words and failures from its filters and recolours them for the stage or the result
 * panel. A stop checks the finished song through the achievement and books a pass in
 * ChallengeStorage under both ids. Open reads those passes back and sets CanPlay down the road, so
 * it has to run again after a pass before the following stops change.
 */
#include "achievements/challenge.h"

#include <algorithm>
#include <set>

#include "ads/analytics_hub.h"
#include "core/data/data_asset.h"
#include "core/data/data_check.h"
#include "core/format.h"
#include "core/modes.h"
#include "core/values/feature_storages.h"

namespace quorvel {

REGISTER(ChallengeAchievement)
REGISTER(GeneralChallenge)
REGISTER(EmptyChallenge)

static const DataFiles<ChallengeRoadMap> roads("achievements/ChallengeRoadMap");

// Players' files know a stop by its id.
static std::string FindTwice(const BaseChallenge& stop, std::set<std::string>& ids) {
  // A stop that is reached again by another way counts as a double, too. This also ends the walk
  // if the road leads back to itself.
  if (!ids.insert(stop.id).second) return stop.id;
  for (auto& next : stop.NextChallenges())
    if (std::string twice = FindTwice(*next, ids); !twice.empty()) return twice;
  return "";
}
static const DataRule<ChallengeRoadMap> stops([](const ChallengeRoadMap& road) {
  std::set<std::string> ids;
  const std::string twice = road.start ? FindTwice(*road.start, ids) : "";
  return twice.empty() ? "" : "start: two stops of the road are called " + twice;
});

// ==== one to sing ====

bool ChallengeAchievement::Accepts(const GameActivity& activity) const {
  return typeid(activity) == typeid(FinishedSongActivity);
}

std::string ChallengeAchievement::SongId() const {
  const SongPtr song = songFilter.GetSong();
  return song ? song->id : "";
}

std::vector<GameMode> ChallengeAchievement::GameModes() const {
  return gameModes.empty() ? std::vector{GameMode::FreePlay} : gameModes;
}

// ---- words ----

std::string ChallengeAchievement::ReplaceKeywords(std::string text) const {
  return songFilter.ReplaceKeywords(BaseAchievement::ReplaceKeywords(std::move(text)));
}
std::string ChallengeAchievement::Description() const {
  return InLines(filters, [](auto& filter) { return filter.Description(); });
}
std::string ChallengeAchievement::GetResultText(const MatchRecorder& record) const {
  return InLines(filters, [&](auto& filter) { return filter.GetResultText(record); });
}
static std::string InColors(std::string text, const char* open, const char* kept) {
  // Each search starts from the front again, so a replacement must not contain the colour it
  // replaces, or the loop would never end.
  for (const bool isKept : {false, true}) {
    const std::string_view color = AchievementTextColors[isKept];
    for (auto at = text.find(color); at != text.npos; at = text.find(color))
      text.replace(at, color.size(), isKept ? kept : open);
  }
  return text;
}

// Over a stage. What may still be reached is no failure yet.
std::string ChallengeAchievement::GetLiveText(const MatchRecorder& record) const {
  std::string text = InLines(filters, [&](auto& filter) {
    // A condition that is merely unmet keeps a neutral colour until its filter has failed: "Score
    // > 900" at 400 becomes #FFF6DA, "Miss < 3" at 3 misses #FF9A86.
    return InColors(filter.GetResultText(record), filter.IsFailed(record) ? "#FF9A86" : "#FFF6DA", "#7BF0A4");
  });
  // Done after joining, because a single filter, such as an OrFilter, can bring line breaks of its
  // own.
  for (auto at = text.find('\n'); at != text.npos; at = text.find('\n')) text.replace(at, 1, "   ");
  return text;
}

// On the light panel of a result: a sign before it, and colours that are dark enough.
static std::string Judged(std::string text) {
  // Empty text stays empty, so that InLines leaves it out instead of showing a lone sign.
  if (text.empty()) return text;
  const char* const failed = "#C2385A";
  const char* const kept = "#0B7A58";
  const bool isKept = text.find(AchievementTextColors[false]) == text.npos;
  return Format("<color={0}>{1}</color> ", isKept ? kept : failed, isKept ? "✓" : "✗") +
         InColors(std::move(text), failed, kept);
}
std::string ChallengeAchievement::GetConditionText(const MatchRecorder& record) const {
  return InLines(filters, [&](auto& filter) { return Judged(filter.GetResultText(record)); });
}

bool ChallengeAchievement::IsFailed(const MatchRecorder& record) const {
  return std::ranges::any_of(filters, [&](auto& filter) { return filter->IsFailed(record); });
}

// ---- at a stop ----

bool ChallengeAchievement::IsPassed(Id challenge) const { return ChallengeStorage::IsPassed(challenge, id); }
bool ChallengeAchievement::IsPassedByAd(Id challenge) const {
  return ChallengeStorage::IsPassedByAds(challenge, id);
}
void ChallengeAchievement::MarkPassed(Id challenge) const {
  ChallengeStorage::SetPassed(challenge, id);
  // Singing it replaces a pass by ad: IsPassed stays true and IsPassedByAd turns false.
  ChallengeStorage::ClearPassedByAds(challenge, id);
}
// Sets both marks, so IsPassed is true here as well and the road opens just as after a song. Only
// IsPassedByAd tells the two apart.
void ChallengeAchievement::MarkPassedByAd(Id challenge) const {
  ChallengeStorage::SetPassed(challenge, id);
  ChallengeStorage::SetPassedByAds(challenge, id);
}

// ==== a stop ====

bool BaseChallenge::check(ChallengeAchievement& achievement, const GameActivity& activity) const {
  if (!achievement.check(activity)) return false;
  achievement.MarkPassed(id);
  AnalyticsHub::ChallengeEvents.OnChallengeCollected(id, achievement.id);
  return true;
}

std::vector<ChallengePtr> BaseChallenge::NextChallenges() const {
  std::vector<ChallengePtr> next = nextChallenges;
  // Empty entries are dropped from the copy, so callers may dereference each stop they get. The
  // field itself keeps them.
  std::erase(next, nullptr);
  return next;
}

bool BaseChallenge::IsAnyPassed() const {
  return std::ranges::any_of(challengeAchievements, [this](auto& each) { return each->IsPassed(id); });
}
bool BaseChallenge::IsGotOver() const { return IsAnyPassed() || ChallengeStorage::IsAllChallengesUnlocked(); }

// ==== the road ====

static void OpenFrom(const BaseChallenge& challenge) {
  for (auto& next : challenge.NextChallenges()) {
    // Only the stop directly before decides. On a road A, B, C with A passed and B not, B can be
    // played and C cannot.
    next->CanPlay = challenge.IsGotOver();
    OpenFrom(*next);
  }
}

void ChallengeRoadMap::Open() const {
  if (!start) return;
  start->CanPlay = true;
  OpenFrom(*start);
}

}  // namespace quorvel
