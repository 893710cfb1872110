#include "play/song_points.h"

#include <cmath>

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "charts/level_data.h"
#include "core/values/main_storage.h"
#include "play/game_controller.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "stage/music_controller.h"

namespace quorvel {

// Only good songs of players who have a name, sung as they are. Those of an event that has ended meanwhile
// would undo the rank that its prizes go by.
bool SongPoints::Counts() const {
  const Play& play = game_.play;
  const auto& level = *LevelController::ins;
  const EventPtr event = level.eventService.FindCurrent(play.event);
  if (!play.event.empty() && !(event && event->IsRunning())) return false;
  const int topPercent = game_.scoring.card.GetTopPercent(game_.scoring.passedPlayerNoteCount);
  const bool isRanked = play.mode == GameMode::EventMode ||
                        (PlayerPPSystem::IsPPRankingEnabled() && PlayerPPSystem::IsPPGameMode(play.mode) &&
                         game_.songID != Song::TutorialId);
  return isRanked && play.Counts() && MainStorage::HasPlayerName() &&
         topPercent <= GameConfig.TOP_PERCENT_PLAYER_CAN_SUBMIT_PP && !game_.isCustomSong;
}

int SongPoints::Report() {
  if (!Counts()) return 0;
  playerPPSystem.maxCombo = game_.scoring.card.bestCombo;
  const auto& events = LevelController::ins->eventService;
  const std::string& event = game_.play.event;
  const int maxPP = CalculateMaxPP();
  const int pp = playerPPSystem.CalculatePP(game_.scoring.card.GetAccuracy(), maxPP);
  if (!event.empty() && !events.IsCurrentPPRankingEvent(event))
    events.AddFarmingPoints(event, game_.songID, pp);
  else
    PlayerPPSystem::Report(event.empty() ? GameConfig.PP_RANKING_TABLE_KEY : event,
                           {game_.songID, pp, maxPP, game_.play.difficulty, game_.speed.Rate()});
  return pp;
}

int SongPoints::CalculateMaxPP() const {
  const Song& song = *game_.play.song;
  const auto& music = *game_.musicController;
  const int constant = 3;
  const int songMax =
      song.maxPP != 0 ? song.maxPP
                      : PlayerPPSystem::CombineSongFactors(
                            music.GetTotalTimePlay(), game_.speed.GetMaxSpeedRate(), constant,
                            music.levelData->CalculateAvarageTimeBetweenTwoNote(), song.specialMaxPPBonus);
  const float ratio = PlayerPPSystem::GetMaxPPRatio(game_.play.difficulty);
  return int(std::floor(ratio * float(songMax)));
}

}  // namespace quorvel
