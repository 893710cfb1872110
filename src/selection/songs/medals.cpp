#include "selection/songs/medals.h"

#include <algorithm>

#include "catalogue/judgement.h"
#include "catalogue/level_controller.h"
#include "core/common_utils.h"
#include "core/modes.h"
#include "core/values/player_data.h"
#include "engine/assets/assets.h"

namespace quorvel {

static RatingLevel BestGrade(const Song& song, Difficulty difficulty) {
  const auto& level = *LevelController::ins;
  int best = 0;
  for (const Mode& mode : Modes())  // a song of the story is the same one
    if (mode.mode == level.gameMode() || mode.scoresOf == level.gameMode())
      best = std::max(best, PlayerData::GetRating(song.id, difficulty, mode.mode));
  return RatingLevel(best);
}

bool ShowMedal(Image& on, const Song& song) {
  RatingLevel grade = BestGrade(song, LevelController::ins->gameDifficultMode);
  const bool isOfAnother = grade == RatingLevel::None;
  if (isOfAnother)
    for (auto difficulty : {Difficulty::easy, Difficulty::normal, Difficulty::hard, Difficulty::hell})
      grade = std::max(grade, BestGrade(song, difficulty));
  const bool isThere = grade != RatingLevel::None;
  const bool isPale = isOfAnother && Of(LevelController::ins->gameMode()).choosesDifficulty;
  on.picture = isThere ? Assets::Load<Picture>("ui/ratings/" + std::string(NameOf(grade))) : nullptr;
  CommonUtils::SetImageAlpha(on, isThere && isPale ? 0.4f : 1);
  return isThere;
}

}  // namespace quorvel
