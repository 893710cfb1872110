#include "play/stage_lights.h"

#include <algorithm>

#include "play/game_controller.h"
#include "play/note_dealer.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "stage/map_data.h"
#include "stage/scenery.h"

namespace quorvel {

REGISTER(StageLights)

void StageLights::Started() {
  scenery_ = Owner().Get<Scenery>();
  Frame();
}

void StageLights::Frame() {
  const auto game = GameController::THIS;
  if (!game || !scenery_) return;
  constexpr int longRow = 20;
  scenery_->Light(Share(*game), MayAllBurn(*game));
  scenery_->Cheer(game->scoring.card.combo >= longRow);
}

bool StageLights::MayAllBurn(const GameController& game) const {
  const float lastChorus = notes == 0 && game.mapData ? game.mapData->lastChorus : 0;
  return lastChorus <= 0 || game.flow.SongTime() >= lastChorus;
}

// Whoever misses some of them sees all lamps burn, too.
static int NotesFor(const GameController& game) {
  constexpr float part = 0.8f;
  return int(part * float(game.dealer.CountPlayers()));
}

// A defeat puts all lamps out. Whoever comes back finds them burning.
float StageLights::Share(const GameController& game) {
  const ScoreCard& card = game.scoring.card;
  const int sung = card.TotalNote() - card.missCount + game.scoring.skippedNotes;
  if (sung == 0 || game.flow.gameState == GameState::GAME_OVER) return 0;
  if (partOfSong_ == 0) partOfSong_ = std::max(NotesFor(game), 1);
  return std::min(1.f, float(sung) / float(notes > 0 ? notes : partOfSong_));
}

}  // namespace quorvel
