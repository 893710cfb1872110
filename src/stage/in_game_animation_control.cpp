#include "stage/in_game_animation_control.h"

namespace quorvel {

REGISTER(InGameAnimationControl)

}  // namespace quorvel
