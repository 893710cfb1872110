/*
 * Passes button presses on to the running game, mostly to its seeking part, and keeps itself out
 * of sight unless debug mode is on and a game exists.
 */
#include "hud/in_game_debug_controller.h"

#include "core/read_number.h"
#include "core/values/player_data.h"
#include "play/game_controller.h"
#include "play/health_bar.h"
#include "play/seeking.h"
#include "play/song_singers.h"

namespace quorvel {

REGISTER(InGameDebugAddToScreen)
REGISTER(InGameDebugController, DebugFreePlayGame, DebugNoteUpGame, DebugTwoVimmerGame, DebugLandscapeGame,
         DebugShootingGame, DebugNextGame, DebugEndGame, DebugGameOver, DebugSwapCharacter,
         DebugChangeCharacter, DebugSkipTime, DebugSkipToNextEvent)

static GameController& Game() { return *GameController::THIS; }

// This check is what the button methods rely on: Game() dereferences GameController::THIS without
// asking. It is made once, at the start.
void InGameDebugController::Started() { Owner().SetActive(PlayerData::IsDebugMode && GameController::THIS); }

void InGameDebugController::DebugFreePlayGame() { Game().seeking.DebugFreePlayGame(); }
void InGameDebugController::DebugNoteUpGame() { Game().seeking.DebugNoteUpGame(); }
void InGameDebugController::DebugTwoVimmerGame() { Game().seeking.DebugTwoVimmerGame(); }
void InGameDebugController::DebugLandscapeGame() { Game().seeking.DebugLandscapeGame(); }
void InGameDebugController::DebugShootingGame() { Game().seeking.DebugShootingGame(); }

void InGameDebugController::DebugNextGame() {
  // Text that yields no number, such as an empty field, does nothing. The index itself is passed
  // on without a range check here.
  if (auto index = ReadNumber<int>(inputFieldNextGameIndex->Text())) Game().DebugNextGame(*index);
}

void InGameDebugController::DebugEndGame() { Game().EndSong(); }
void InGameDebugController::DebugGameOver() { Game().DebugGameOver(); }

void InGameDebugController::DebugSwapCharacter() {
  Game().seeking.DebugSwapCharacter();
  // The bar is refreshed after the swap, so that it sees the new state; a song may have no health
  // bar.
  if (Game().healthBar) Game().healthBar->UpdateBar(true);
}

void InGameDebugController::DebugChangeCharacter() { Game().singers.DebugChangeCharacter(); }
void InGameDebugController::DebugSkipTime(int seconds) { Game().seeking.DebugSkipTime(float(seconds)); }
void InGameDebugController::DebugSkipToNextEvent() { Game().seeking.DebugSkipToNextEvent(); }

}  // namespace quorvel
