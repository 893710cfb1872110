/*
 * Finds the medal picture for a song from the best rating stored at the chosen difficulty, or null
 * if that rating is None.
 */
#include "selection/medals.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/player_data.h"
#include "engine/assets/assets.h"
#include "play/judgement.h"

namespace quorvel {

PicturePtr MedalOf(const Song& song) {
  const auto& level = *LevelController::ins;
  int best = 0;
  // Looks at the current mode and at every mode whose scoresOf names it, and keeps the highest
  // rating: 2 and 4 give 4.
  for (const Mode& mode : modes)  // a song of the story is the same one
    if (mode.mode == level.gameMode || mode.scoresOf == level.gameMode)
      best = std::max(best, PlayerData::GetRating(song.id, level.gameDifficultMode, mode.mode));
  const auto rating = RatingLevel(best);
  return rating == RatingLevel::None ? nullptr
                                     : Assets::Load<Picture>("ui/ratings/" + std::string(NameOf(rating)));
}

}  // namespace quorvel
