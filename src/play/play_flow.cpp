#include "play/play_flow.h"

#include "play/game_controller.h"

namespace quorvel {

void PlayFlow::BeginPlay() { game_.onGameStart(); }

}  // namespace quorvel
