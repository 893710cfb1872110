#include "modes/tiles_hop/road_plan.h"

#include <algorithm>
#include <limits>

#include "core/values/game_config.h"

namespace quorvel::TilesHop {

using Tuning = TilesHopTuning;

void RoadPlan::TakeLaneConfig(int experience) {
  const auto found = std::ranges::find_if(Tuning::laneChangeConfigs, [&](auto& config) {
    return config.exp_from <= experience && experience < config.exp_to;
  });
  laneConfig = found == std::end(Tuning::laneChangeConfigs) ? DNBChangeLaneConfig() : *found;
}

PlatformPlan RoadPlan::Begin(float startTime) { return last_ = {.timePlay = startTime}; }

// Notes that follow too soon to be hopped to are left out. When there are no more, the road goes on.
PlatformPlan RoadPlan::Next(bool mayMove) {
  const float afterAll = 30;
  PlatformPlan next;
  do next.noteData = notes_.GetNextNote(true);
  while (next.noteData && next.noteData->start_time - last_.timePlay < Tuning::minPlatformGap);
  next.timePlay = next.noteData ? next.noteData->start_time : last_.timePlay + afterAll;
  next.currentLane = GetNextLane(last_, next);
  const NoteDataPtr following = notes_.GetNextNoteTemp(true);
  const float gapAfter =
      following ? following->start_time - next.timePlay : std::numeric_limits<float>::infinity();
  next.isMoving = mayMove && IsPlatformMoving(gapAfter, next.timePlay - last_.timePlay);
  return last_ = next;
}

// Arrows lead to their side: a left one never lies right of what came before it. Down and up share a lane.
int RoadPlan::GetNextLane(const PlatformPlan& from, const PlatformPlan& to) {
  const int before = from.NoteID(), now = to.NoteID();
  const auto isMiddle = [](int id) { return id == 1 || id == 2; };
  if (now == before || (isMiddle(now) && isMiddle(before))) return from.currentLane;
  const float gap = to.timePlay - from.timePlay;
  const int lanes = gap >= laneConfig.time_change_4_lane   ? dice_.Int(3, 5)
                    : gap >= laneConfig.time_change_3_lane ? dice_.Int(2, 4)
                    : gap >= laneConfig.time_change_2_lane ? 2
                                                           : 1;
  return std::clamp(from.currentLane + (now < before ? -lanes : lanes), 0, 4);
}

bool RoadPlan::IsPlatformMoving(float gapAfter, float gapBefore) {
  const int r = dice_.Int(0, 100);
  return gapAfter >= Tuning::movingMinGapAfter && gapBefore >= Tuning::movingMinGapBefore &&
         IsProbabilityMovingNote(r) && !GameConfig.AUTO_PLAY;
}

bool RoadPlan::IsProbabilityMovingNote(int r) {
  const bool moves = r <= movingChance_;
  movingChance_ = moves ? Tuning::movingChanceStep : movingChance_ + Tuning::movingChanceStep;
  return moves;
}

}  // namespace quorvel::TilesHop
