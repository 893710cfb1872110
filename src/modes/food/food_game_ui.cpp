/*
 * Lays buttons and hints over the plates while the player chooses, and shows the parts about the
 * song's time while a plate is open. Frame asks the game for its state anew each time; during a
 * film both kinds can be hidden.
 */
#include "modes/food/food_game_ui.h"

#include <algorithm>

#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/widgets/canvas.h"
#include "modes/food/food_game_controller.h"

namespace quorvel {

REGISTER(FoodGameUI)

// Between two songs the line of the last one stays.
void FoodGameUI::UpdateScoreInfo() {
  if (game && !game->IsChoosing()) GameUI::UpdateScoreInfo();
}

const char* FoodGameUI::LineFor(const Play&) const {
  return "{4} | Speed:x{5:0.#}\n Score:{0} | Misses:{1} | Accuracy:{2}% | Rating:{7}";
}

bool FoodGameUI::NeedsButtons() const { return GameUI::NeedsButtons() || (game && game->IsChoosing()); }

// Needs game, which Frame checks before it calls this.
bool FoodGameUI::HasFood() const {
  return std::ranges::any_of(game->Disks(), [](auto& disk) { return disk->hasFood(); });
}

void FoodGameUI::TellRound() {
  const int round = game->Round();
  // toldRound_ starts at 0, so the first round leaves the label as it is. When the round turns to
  // 1, the text is set once and says Round 2.
  if (std::exchange(toldRound_, round) == round) return;
  liftHint->Get<Label>()->SetText(
      Translated("Round {0}: each mistake now costs four times as much!", round + 1));
}

void FoodGameUI::Frame() {
  GameUI::Frame();
  if (!game) return;
  if (textInfo && textInfo->text.empty()) Show(textInfo->Owner(), false);  // nothing has been sung yet
  const bool isChoosing = game->IsChoosing();
  Show(choice, isChoosing);
  for (auto& part : songTime) Show(part, game->IsSinging());
  if (!isChoosing) return;
  TellRound();
  Show(liftHint, !HasFood());
  Show(eatHint, HasFood());
  // Surplus buttons or plates are left alone.
  for (std::size_t i = 0; i < std::min(buttons.size(), game->Disks().size()); ++i) {
    const Vec2 plate = game->Disks()[i]->Owner().WorldPlacement().Origin().Flat();
    buttons[i]->position = FromScreen(*choice, game->mapCamera->WorldToScreen(plate));
  }
}

}  // namespace quorvel
