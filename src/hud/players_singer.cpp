#include "hud/players_singer.h"

#include "engine/motion/figure.h"
#include "play/game_controller.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(PlayersSinger)

void PlayersSinger::Enabled() {
  auto game = GameController::THIS;
  auto singer = game && game->mapData ? game->mapData->CurrentMyPlayer() : nullptr;
  auto figure = singer ? singer->Owner().InChildren<Figure>() : nullptr;
  if (figure) Owner().Get<Figure>()->rig = figure->rig;
}

}  // namespace quorvel
