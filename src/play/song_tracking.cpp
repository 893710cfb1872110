#include "play/song_tracking.h"

#include "ads/analytics.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "economy/active_boosts.h"

namespace quorvel {

static int Place() { return LevelController::ins->currentSongId(); }

// "FreePlay_song_index_3". Tests of characters are counted without their way to play.
static std::string PlaceInList(const Play& play) {
  const std::string place = Key("song_index_", Place());
  return play.mode == GameMode::CharacterTest ? place : Key(play.mode, "_", place);
}

void TrackSongStart(const Play& play) {
  Analytics::Send({AnalyticsKind::start, PlaceInList(play)});
  for (auto boost : {BoostType::Speed, BoostType::LuckyStar, BoostType::Health, BoostType::GhostTap})
    if (ActiveBoosts::Has(boost)) Analytics::SendDesignEvent(Key("BoostItem:", boost));
}

void TrackSongComplete(const Play& play, int score) {
  Analytics::Send({AnalyticsKind::complete, PlaceInList(play), float(score)});
}

void TrackFirstSongFail(const Play& play, int score) {
  if (!Of(play.mode).isShared && Place() == 0)
    Analytics::Send({AnalyticsKind::fail, PlaceInList(play), float(score)});
}

}  // namespace quorvel
