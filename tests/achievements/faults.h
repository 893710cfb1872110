// Finds what nobody can win, and what cannot be told.
#pragma once
#include <filesystem>

#include "achievements/challenge.h"
#include "achievements/combined_filters.h"
#include "core/modes.h"

namespace quorvel {

inline std::string FaultOf(const BaseAchievementFilter& filter) {
  if (auto* threshold = dynamic_cast<const ThresholdFilter*>(&filter)) {
    const double limit = threshold->Of({}).limit;
    const bool isPercent = dynamic_cast<const AccuracyFilter*>(&filter);
    if (threshold->compareModes == CompareMode::LESS_THAN && limit <= 0) return "fewer than 0";
    if (isPercent && threshold->compareModes == CompareMode::MORE_THAN && limit >= 100)
      return "more than 100%";
  }
  if (auto* week = dynamic_cast<const StoryModeWeekFilter*>(&filter)) {
    const std::string fault = FaultOf(week->weekFilter);
    return fault.empty() ? FaultOf(week->missFilter) : fault;
  }
  if (auto* week = dynamic_cast<const WeekFilter*>(&filter)) return week->FirstSong() ? "" : "no such week";
  if (auto* song = dynamic_cast<const SongFilter*>(&filter)) {
    if (!song->targetSpecificSong) return "a place in a list, which each mode has in its own order";
    if (!song->GetSong()) return "no such song";
  }
  AchievementFilters below;
  if (auto* several = dynamic_cast<const BaseMultipleFilter*>(&filter)) below = several->targets;
  if (auto* all = dynamic_cast<const CombinedFilter*>(&filter)) below = all->filters;
  if (auto* ways = dynamic_cast<const OrFilter*>(&filter))
    below.assign(ways->orCollection.begin(), ways->orCollection.end());
  for (auto& each : below) {
    if (dynamic_cast<const BaseCountableFilter*>(each.get())) return "a count below another filter";
    if (const std::string fault = FaultOf(*each); !fault.empty()) return fault;
  }
  return "";
}

// Beside others a count goes on while they fail, and passes its goal unseen.
inline std::string FaultOf(const BaseAchievement& achievement) {
  for (auto& filter : achievement.filters) {
    if (const std::string fault = FaultOf(*filter); !fault.empty()) return fault;
    if (dynamic_cast<const BaseCountableFilter*>(filter.get()) && achievement.filters.size() > 1)
      return "a count beside other filters";
  }
  return "";
}

// `songs`: where their charts lie, as the content build makes them.
inline std::string FaultOf(const ChallengeAchievement& achievement, const std::filesystem::path& songs) {
  if (const std::string fault = FaultOf(static_cast<const BaseAchievement&>(achievement)); !fault.empty())
    return fault;
  if (const std::string fault = FaultOf(achievement.songFilter); !fault.empty()) return fault;
  for (auto& filter : achievement.filters)
    if (dynamic_cast<const BaseCountableFilter*>(filter.get())) return "a count, which has no words";
  const std::string song = achievement.SongId();
  const std::string chart = song + PlayState::GetDifficultyText(achievement.difficultMode) + ".json";
  if (!std::filesystem::exists(songs / song / "Level" / chart)) return "no chart " + chart;
  for (GameMode mode : achievement.GameModes())
    if (!Play{.mode = GameMode::Challenge, .sungAs = mode}.HasScene())
      return "no scene for " + std::string(NameOf(mode));
  return achievement.Description().empty() ? "no words" : "";
}

}  // namespace quorvel
