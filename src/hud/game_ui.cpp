#include "hud/game_ui.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/format.h"
#include "core/text_translator.h"
#include "engine/motion/tween.h"
#include "play/game_controller.h"
#include "ui/common_popup.h"

namespace quorvel {

REGISTER(GameUI, OnPauseButtonClick)

void GameUI::Created() { count->SetOn(false); }

void GameUI::UpdateScoreInfo() {
  auto game = GameController::THIS;
  if (!game) return;
  if (auto song = LevelController::ins ? LevelController::ins->GetCurrentSong() : nullptr)
    songName->SetText(song->songName);
  score->SetText(Format("{0:#,###0}", game->Score()));
  misses->SetText(Format(TextTranslator::GetCurrentLanguageTextByContentDefault("miss {0}"),
                         game->scoring.card.missCount));
  accuracy->SetText(Format("{0:0.#}%", game->scoring.card.GetAccuracy()));
}

void GameUI::Frame() {
  auto game = GameController::THIS;
  if (!game || !game->musicController) return;
  float length = game->musicController->GetTotalTimePlay(), now = game->GetCurrentTimePlay();
  if (length <= 0) return;
  timeLine->Set(std::clamp(now / length, 0.f, 1.f), false);
  int second = int(length - now);
  if (second == shownSecond_) return;
  shownSecond_ = second;
  timeLeft->SetText(Format("{0}:{1:00}", second / 60, second % 60));
}

// A pause shows the ways out of it.
void GameUI::OnPauseButtonClick() {
  auto game = GameController::THIS;
  if (!game || game->flow.IsOver()) return;
  game->PauseGame();
  auto answer = [game](const char* text, void (GameController::*act)()) {
    return CommonPopup::Answer{TextTranslator::GetCurrentLanguageTextByContentDefault(text), [game, act] {
                                 CommonPopup::ins().Hide();
                                 if (game) ((*game).*act)();
                               }};
  };
  CommonPopup::ins().Show(
      "", TextTranslator::GetCurrentLanguageTextByContentDefault("Paused"),
      {answer("Go on", &GameController::ResumeGame), answer("Start over", &GameController::ReplayLevel),
       answer("Menu", &GameController::GoToHome)},
      false);
}

// ---- 3, 2, 1, go ----

void GameUI::StartGameCount() {
  if (countdown_) countdown_->Stop();
  countdown_ = Run(CountDown());
}

// It ends as the first notes come.
Routine GameUI::CountDown() {
  const float each = 0.5f;
  for (auto& picture : countPictures) {
    count->picture = picture;
    count->SetOn(true);
    count->Owner().scale = {1.4f, 1.4f};
    ScaleTo(count, 1, 0.2f).With(Ease::outBack);
    co_await Seconds(each);
  }
  count->SetOn(false);
}

}  // namespace quorvel
