// The panels that follow when health has run out.
#include "hud/game_ui.h"

namespace quorvel {

bool GameUI::ShowGameOverScreen(Ref<Animator>) { return false; }
bool GameUI::ShowReplayScreen() { return false; }

}  // namespace quorvel
