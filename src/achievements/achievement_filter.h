// What somebody has to do for an achievement, as a tree that designers write down. Leaves look at the played
// song or at what its stage has told, branches combine them:
//
//   "filters": [{"type": "NoneVolatineCountableFilter", "count": 3, "targets": [
//     {"type": "SongFilter", "targetSpecificSong": true, "songId": "tilt"}, {"type": "MissFilter",
//     "totalMiss": 5}]}]
#pragma once
#include <memory>

#include "achievements/game_activity.h"
#include "content/icon.h"
#include "core/common_utils.h"

namespace quorvel {

struct AchievementProgress {
  int current = 0, target = 0;  // no target: it is done at once, or not
};

struct BaseAchievementFilter : Record {
  virtual ~BaseAchievementFilter() = default;

  std::string achievementId;  // whose it is. An achievement tells its own filters, but none inside of others

  virtual bool check(const IAchievementCondition& condition) = 0;  // may count it
  virtual std::string Description() const = 0;                     // in the player's language
  virtual AchievementProgress Progress() const { return {}; }

  // ---- of those that can follow a song while it is still sung. Others say nothing ----
  virtual bool IsFailed(const MatchRecorder&) const { return false; }  // whatever comes now
  virtual std::string GetResultText(const MatchRecorder&) const { return ""; }

  // ---- what it lends the achievement ----
  virtual quorvel::Icon Icon() const { return {}; }  // whom one sings against; none: it does not say
  bool IsAvatarAchievementFilter() const { return bool(Icon()); }
  virtual std::string ReplaceKeywords(const std::string& text) const { return text; }  // such as "~songName~"

  FIELDS(BaseAchievementFilter, Record, achievementId)
};
using AchievementFilterPtr = std::shared_ptr<BaseAchievementFilter>;
using AchievementFilters = std::vector<AchievementFilterPtr>;

// What each of them says, in lines of its own. Some have nothing to say.
std::string InLines(const auto& all, auto say, const char* between = "\n") {
  std::string text;
  for (auto& each : all)
    if (const std::string said = say(*each); !said.empty()) text += (text.empty() ? "" : between) + said;
  return text;
}

// One that looks at a song that was sung, and at nothing else.
struct RecordFilter : BaseAchievementFilter {
  bool check(const IAchievementCondition& condition) override;
  virtual bool Matches(const MatchRecorder& record) = 0;

  FIELDS(RecordFilter, BaseAchievementFilter)
};

}  // namespace quorvel
