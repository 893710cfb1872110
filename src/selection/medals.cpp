#include "selection/medals.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/player_data.h"
#include "engine/assets/assets.h"
#include "play/judgement.h"

namespace quorvel {

PicturePtr MedalOf(const Song& song) {
  auto& level = *LevelController::ins;
  auto in = [&](GameMode mode) { return PlayerData::GetRating(song.id, level.gameDifficultMode, mode); };
  int best = in(level.gameMode);
  if (level.gameMode == GameMode::FreePlay) best = std::max(best, in(GameMode::StoryMode));  // the same song
  const auto rating = RatingLevel(best);
  return rating == RatingLevel::None ? nullptr
                                     : Assets::Load<Picture>("ui/ratings/" + std::string(NameOf(rating)));
}

}  // namespace quorvel
