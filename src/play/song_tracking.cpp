#include "play/song_tracking.h"

#include "ads/analytics.h"
#include "catalogue/level_controller.h"
#include "economy/active_boosts.h"

namespace quorvel {

static std::string PlaceInList() {  // "FreePlay_song_index_3"
  const auto& level = *LevelController::ins;
  return Key(level.gameMode, "_song_index_", level.currentSongId);
}

void TrackSongStart() {
  Analytics::SendProgressEvent(Progress::start, PlaceInList(), 0);
  for (auto boost : {BoostType::Speed, BoostType::LuckyStar, BoostType::Health, BoostType::GhostTap})
    if (ActiveBoosts::Has(boost)) Analytics::SendDesignEvent(Key("BoostItem:", boost), 0);
}

void TrackSongComplete(int score) { Analytics::SendProgressEvent(Progress::complete, PlaceInList(), score); }

void TrackFirstSongFail(int score) {
  const auto& level = *LevelController::ins;
  if (!Of(level.gameMode).isShared && level.currentSongId == 0)
    Analytics::SendProgressEvent(Progress::fail, PlaceInList(), score);
}

}  // namespace quorvel
