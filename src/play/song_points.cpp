#include "play/song_points.h"

#include <cmath>

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "catalogue/outcome.h"
#include "charts/level_data.h"
#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "play/game_controller.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "stage/music_controller.h"

namespace quorvel {

bool SongPoints::IsRanked() const {
  const Play& play = game_.play;
  const bool isOfRanking = PlayerPPSystem::IsPPRankingEnabled() && PlayerPPSystem::IsPPGameMode(play.mode) &&
                           game_.songID != Song::TutorialId;
  return play.Counts() && (LevelController::ins->IsForPoints(play) || isOfRanking);
}

// Only good songs of players who have a name, sung as they are. Those of an event that has ended meanwhile
// would undo the rank that its prizes go by.
std::string SongPoints::Hindrance() const {
  const std::string& id = game_.play.event;
  const EventPtr event = LevelController::ins->eventService.FindCurrent(id);
  if (!id.empty() && !(event && event->IsRunning())) return Translated("No points: the event is over");
  if (!MainStorage::HasPlayerName()) return Translated("No points without a name");
  if (game_.isCustomSong) return Translated("No points for a changed song");
  const int enough = GameConfig.TOP_PERCENT_PLAYER_CAN_SUBMIT_PP;
  const int topPercent = game_.scoring.card.GetTopPercent(game_.scoring.passedPlayerNoteCount);
  return topPercent > enough ? Translated("Only the top {0}% get points", enough) : "";
}

void SongPoints::Report(PlayOutcome& outcome) {
  if (!IsRanked()) return;
  outcome.noPoints = Hindrance();
  if (outcome.noPoints.empty()) outcome.playerPP = Count();
}

int SongPoints::Count() {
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
