/*
 * Tells how a run went: plates fall onto a pile while two lines, with the plates eaten and the
 * score, appear one after the other. RevealResult starts PileUp without waiting for it, so that
 * both go on at once, and sets revealed after its own last pause.
 */
#include "modes/food/food_game_result.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "play/data_transaction.h"

namespace quorvel {

REGISTER(JOVGameResultFood)
REGISTER(FoodGameResultController)

void FoodGameResultController::OnResultSceneStarted() { result->SetActive(true); }

void JOVGameResultFood::SetupButtons() {
  btnReplay->SetActive(true);
  btnHome->SetActive(true);
}

Routine JOVGameResultFood::RevealResult() {
  const int eaten = DataTransaction::Instance().totalDisk, total = LevelController::ins->scores.currentScore;
  // A run that beats the stored record is itself shown as the best.
  const auto best = [](int now, const char* of) {
    return TextUtils::FormatThousands(std::max(now, PlayerData::GetHighScore(GameMode::Food, of)));
  };
  const std::string lines[] = {
      Translated("\nDisk:{0} - <color=#FBEF73>Best : {1}</color>", eaten, best(eaten, "disk")),
      Translated("\nScore:{0} - <color=#FBEF73>High score: {1}</color>", TextUtils::FormatThousands(total),
                 best(total, "mode-story"))};
  telling.Begin();
  txtResult->SetText("");
  // The pile stops at highestPile while the text gives the full number: with a limit of 14, a run
  // of 20 plates shows 14.
  Run(PileUp(std::min(eaten, highestPile)));
  std::string told;
  for (auto& line : lines) {
    co_await telling.Pause(1);
    AudioManager2::Instance().PlaySFX("confirmMenu");
    txtResult->SetText(told += line);
  }
  co_await telling.Pause(1);
  revealed = true;
}

Routine JOVGameResultFood::PileUp(int plates) {
  for (int i = 0; i < plates; ++i) {
    Object& next = Object::Copy(*plate, plate->Parent());
    // Plates lie a little askew: i * 7 % 5 - 2 runs through -2, 0, 2, -1, 1 and starts again, and
    // three times that is the shift to the side.
    const Vec3 place = plate->position + Vec3(float(i * 7 % 5 - 2) * 3, float(i) * plateHeight);
    next.position = place + Vec3(0, 260);
    next.SetActive(true);
    AudioManager2::Instance().PlaySFX("coverClose");
    co_await Done(MoveTo(next, place, 0.16f).With(Ease::inQuad));
  }
}

}  // namespace quorvel
