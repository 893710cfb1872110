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
  const float lastChorus = game->mapData ? game->mapData->lastChorus : 0;
  const bool isFinale = lastChorus <= 0 || game->flow.SongTime() >= lastChorus;
  scenery_->Light(Share(*game), isFinale);
  scenery_->Cheer(game->scoring.card.combo >= longRow);
}

// The last of some five lamps begins to burn at four fifths of these: with the last chorus, which often has
// the last third of all notes.
static int NotesFor(const GameController& game) {
  constexpr float part = 0.8f;
  return int(part * float(game.dealer.CountPlayers()));
}

// A defeat puts all lamps out. Whoever comes back finds them burning.
float StageLights::Share(const GameController& game) {
  const ScoreCard& card = game.scoring.card;
  const int sung = card.TotalNote() - card.missCount + game.scoring.skippedNotes;
  if (sung == 0 || game.flow.gameState == GameState::GAME_OVER) return 0;
  if (notes == 0) notes = NotesFor(game);
  return std::min(1.f, float(sung) / float(std::max(notes, 1)));
}

}  // namespace quorvel
