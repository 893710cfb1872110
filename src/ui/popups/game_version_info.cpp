// Which version this is, where players and helpers look for it.
#include "core/texts/text_translator.h"
#include "core/values/game_config.h"
#include "engine/draw/label.h"

namespace quorvel {

class GameVersionInfo : public Component {
  void Started() override {
    Owner().Get<Label>()->SetText(Translated("version {0}", GameConfig.GAME_VERSION_STR));
  }

  FIELDS(GameVersionInfo, Component)
};
REGISTER(GameVersionInfo)

}  // namespace quorvel
