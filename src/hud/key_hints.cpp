#include "hud/key_hints.h"

#include "engine/draw/label.h"
#include "engine/input/keys.h"
#include "engine/input/window_input.h"
#include "engine/widgets/canvas.h"
#include "lanes/board.h"
#include "lanes/board_layout.h"
#include "lanes/lane_game_controller.h"
#include "play/game_input_manager.h"

namespace quorvel {

REGISTER(KeyHints)

void KeyHints::Started() {
  if (WindowInput::isTouched) return Owner().SetActive(false);
  FirstHint::Started();
}

void KeyHints::Place() {
  const auto game = LaneGameController::THIS;
  if (!game) return;
  const auto played = game->lanes.PlayedBoards();
  if (std::size_t(board) >= played.size()) return;
  const Board& on = *played[std::size_t(board)];
  const float below = distance * on.Way().Facing().y * std::abs(on.size);
  const auto& mappings = JOV::GameInputManager::Instance();
  const auto& keys = board == 0 ? mappings.KeyboardMappings() : mappings.EditorControllerMappings();
  for (std::size_t lane = 0; lane < std::min(caps.size(), keys.size()); ++lane) {
    const Vec3 place{on.LaneX(int(lane)), on.tapY - below};
    caps[lane]->position = FromScreen(*caps[lane]->Parent(), game->mainCamera->WorldToScreen(place));
    caps[lane]->Find("Text")->Get<Label>()->SetText(KeySign(keys[lane]));
  }
}

}  // namespace quorvel
