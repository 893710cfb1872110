#include "hud/players_singer.h"

#include "engine/draw/sprite.h"
#include "engine/motion/figure.h"
#include "play/game_controller.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(PlayersSinger)

// On its feet, as tall as figures are.
static void ShowPicture(const PicturePtr& picture, Object& place) {
  const float height = 760;
  Object& shown = Object::Make("Picture", &place);
  shown.Add<Sprite>().picture = picture;
  const float scale = height / picture->size.y;
  shown.scale = {scale, scale};
  shown.position = {0, height / 2};
}

void PlayersSinger::Enabled() {
  auto game = GameController::THIS;
  auto singer = game && game->mapData ? game->mapData->CurrentMyPlayer() : nullptr;
  auto figure = singer ? singer->Owner().InChildren<Figure>() : nullptr;
  if (figure) Owner().Get<Figure>()->rig = figure->rig;
  const auto sprite = singer && !figure ? singer->Owner().InChildren<Sprite>() : nullptr;  // one of pictures
  if (!sprite || !sprite->picture) return;
  Owner().Get<Figure>()->SetOn(false);
  if (!Owner().Find("Picture")) ShowPicture(sprite->picture, Owner());
}

}  // namespace quorvel
