/*
 * Lets the player pick a way of control and the direction of the notes for the tapped song. Each
 * pick stores its value and calls Refresh, which copies the mode into the song's play and shows
 * the marks that fit.
 */
#include "modes/select_tap_area_control_mode.h"

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "engine/draw/label.h"
#include "engine/input/keys.h"
#include "play/game_input_manager.h"

namespace quorvel {

REGISTER(SelectTapAreaControlMode, OnSelectControlMode, SelectDirection, PlaySong)

void SelectTapAreaControlMode::Started() {
  // Every set of caps needs a child with a Label for each mapped lane.
  const auto& mapped = JOV::GameInputManager::Instance().KeyboardMappings();
  for (auto& caps : keys)
    for (std::size_t lane = 0; lane < mapped.size(); ++lane)
      caps->Children()[lane]->InChildren<Label>()->SetText(KeySign(mapped[lane]));
}

// The choice stays for the songs that follow.
void SelectTapAreaControlMode::OnSelectControlMode(int mode) {
  LevelController::ins->tapAreaControlMode = mode;
  Refresh();
}

void SelectTapAreaControlMode::SelectDirection(bool isRising) {
  tapped.start.play.mode = isRising ? GameMode::FreePlayNoteUpLandscape : GameMode::FreePlayLandscape;
  Refresh();
}

void SelectTapAreaControlMode::Refresh() {
  // Read from LevelController again each time, so an earlier choice reaches this song without a
  // tap. Mode 3 lights chosenMarks[2].
  const int chosen = LevelController::ins->tapAreaControlMode;
  Play& play = tapped.start.play;
  play.tapAreaControlMode = chosen;
  for (std::size_t way = 0; way < chosenMarks.size(); ++way)
    if (chosenMarks[way]) chosenMarks[way]->SetActive(int(way) + 1 == chosen);
  const bool isRising = play.mode == GameMode::FreePlayNoteUpLandscape;
  if (falls) falls->SetActive(!isRising);
  if (rises) rises->SetActive(isRising);
}

}  // namespace quorvel
