#include "play/stage_lights.h"

#include <algorithm>

#include "play/game_controller.h"
#include "play/note_dealer.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "stage/music_controller.h"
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
  scenery_->Light(Share(*game));
  scenery_->Cheer(game->scoring.card.combo >= longRow);
}

// All of it burns when the last chorus begins, which often has half of the notes.
static int NotesFor(const GameController& game) {
  constexpr float part = 0.55f;
  if (!game.musicController || !game.musicController->levelData) return 0;
  const Song& song = game.musicController->currentSong;
  const auto isSung = [&](auto& note) {
    const float time = note->start_time;
    const bool isInPart = song.startTime <= time && (song.endTime <= 0 || time < song.endTime);
    return isInPart && note->IsInPlay() && game.dealer.IsPlayers(*note);
  };
  return int(part * float(std::ranges::count_if(game.musicController->levelData->boxes, isSung)));
}

// A defeat puts all lamps out. Whoever comes back finds them burning.
float StageLights::Share(const GameController& game) {
  const ScoreCard& card = game.scoring.card;
  const int sung = card.TotalNote() - card.missCount;
  if (sung == 0 || game.flow.gameState == GameState::GAME_OVER) return 0;
  if (notes == 0) notes = NotesFor(game);
  return std::min(1.f, float(sung) / float(std::max(notes, 1)));
}

}  // namespace quorvel
