/*
 * Loads a look that the player has chosen and puts it into the entry of the stage meant for it. If
 * its config value is below 1, an empty routine is returned and the stage keeps its own.
 */
#include "play/chosen_looks.h"

#include "content/resource_loader.h"
#include "content/selected_looks.h"
#include "core/game_config.h"

namespace quorvel {

static Routine Take(Answer<Ref<Object>> load, Ref<MapData> stage, Ref<Object> MapData::*entry) {
  const Ref<Object> look = co_await std::move(load);
  // The stage may be gone when loading ends, and a look that is null must not replace the stage's.
  if (look && stage) (*stage).*entry = look;
}

Routine TakeChosenCountDown(Ref<MapData> stage) {
  if (GameConfig.COUNT_DOWN_START_GAME_ENABLE < 1) return {};
  return Take(SelectedCountDownStartGameResource::GetCountDownStartGame(), stage, &MapData::introAsset);
}

Routine TakeChosenHealthBar(Ref<MapData> stage) {
  if (GameConfig.CUSTOM_HEALTH_BAR_ENABLE < 1) return {};
  return Take(SelectedHealthBarResource::GetCustomHealthBar(), stage, &MapData::healthBarCustom);
}

}  // namespace quorvel
