#include "play/song_tracking.h"

#include "ads/analytics.h"
#include "catalogue/level_controller.h"
#include "economy/active_boosts.h"

namespace quorvel {

static std::string PlaceInList(const Play& play) {  // "FreePlay_song_index_3"
  return Key(play.mode, "_song_index_", LevelController::ins->currentSongId);
}

void TrackSongStart(const Play& play) {
  Analytics::SendProgressEvent(Progress::start, PlaceInList(play), 0);
  for (auto boost : {BoostType::Speed, BoostType::LuckyStar, BoostType::Health, BoostType::GhostTap})
    if (ActiveBoosts::Has(boost)) Analytics::SendDesignEvent(Key("BoostItem:", boost), 0);
}

void TrackSongComplete(const Play& play, int score) {
  Analytics::SendProgressEvent(Progress::complete, PlaceInList(play), score);
}

void TrackFirstSongFail(const Play& play, int score) {
  if (!Of(play.mode).isShared && LevelController::ins->currentSongId == 0)
    Analytics::SendProgressEvent(Progress::fail, PlaceInList(play), score);
}

}  // namespace quorvel
