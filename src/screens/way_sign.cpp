/*
 * On being enabled, takes the present game mode, finds its way to play and shows that title and
 * picture. A mode that the menu lacks leaves the sign as it was.
 */
#include "screens/way_sign.h"

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"
#include "screens/ways_to_play.h"

namespace quorvel {

REGISTER(WaySign)

void WaySign::Enabled() {
  const GameMode mode = LevelController::ins->gameMode();
  const WayToPlay* way = FindWay(mode);
  if (!way) return;
  title->SetText(Translated(way->title));
  if (picture) LatePicture::Show(*picture, "ui/ways/" + std::string(NameOf(mode)));
}

}  // namespace quorvel
