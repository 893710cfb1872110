#include "play/game_value_change_event_handler.h"

#include <algorithm>

#include "play/game_controller.h"
#include "play/health_bar.h"

namespace quorvel {

REGISTER(GameValueChangeEventHandler)
REGISTER(GameHealthChangeEventHandler)
REGISTER(GameAccuracyHandler)

GameValueChangeEventData* GameValueChangeEventHandler::BandOf(float value) {
  auto band = std::ranges::find_if(listEvents, [&](auto& it) { return it.min <= value && value < it.max; });
  return band == listEvents.end() ? nullptr : &*band;
}

void GameValueChangeEventHandler::OnGameValueChange(float value) {
  lastValue = value;
  TriggerEvent();
}

void GameValueChangeEventHandler::TriggerEvent() {
  if (auto band = BandOf(lastValue)) band->trigger();
}

void GameValueChangeEventHandler::Enter(float value) {
  bool isSame = BandOf(value) == BandOf(lastValue);
  lastValue = value;
  if (!isSame) TriggerEvent();
}

void GameHealthChangeEventHandler::Started() {
  auto game = GameController::THIS;
  if (game && game->healthBar) lastValue = game->healthBar->Share();
}

void GameAccuracyHandler::Started() {
  if (auto game = GameController::THIS) lastValue = game->GetAccuracy();
}

}  // namespace quorvel
