/*
 * Registers the HUD label and the unmoving health bar of singer tests.
 */
#include "modes/character_test/character_test_game_ui.h"

namespace quorvel {
REGISTER(CharacterTestGameUI)
REGISTER(CharacterTestHealthBar)
}  // namespace quorvel
