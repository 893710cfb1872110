/*
 * Puts a song's score, progress and stars on the screen, and leads from the menu to the song.
 * Texts, bar and loading sign may be unset; the stars, the menu's animator and the game UI must be
 * set.
 */
#include "modes/tiles_hop/tiles_hop_game_ui.h"

#include "core/values/saving_handler.h"
#include "engine/motion/tween.h"

namespace quorvel::TilesHop {

REGISTER(TilesHopGameUI, UpdateScoreUI, UpdateProgressStar, UpdateStarUI, Show, Hide, ShowLoadingText,
         HideLoadingText)
REGISTER(UIManager, CloseMenu, ShowHUD)

void TilesHopGameUI::UpdateScoreUI(int score) {
  if (scoreText) scoreText->SetText(std::to_string(score));
}

void TilesHopGameUI::UpdateProgressStar(float part) {
  // Only the width changes: with the default 1165, a part of 0.5 gives 582.5.
  if (progressStar) progressStar->SetSize({progressWidth * part, progressStar->Size().y});
}

void TilesHopGameUI::UpdateStarUI(int count) {
  const Ref<Object> stars[] = {star1, star2, star3};
  for (int i = 0; i < 3; ++i) stars[i]->SetActive(i < count);
  // Outside 1 to 3 there is no newest star to index.
  if (count < 1 || count > 3) return;
  const Ref<Object> newest = stars[count - 1];
  // An earlier pop has to end first, or it would go on changing the scale that is reset here.
  Tweens::Stop(newest);
  newest->scale = {};
  Sequence(newest).Then(ScaleTo(newest, 3, 0.15f)).Then(ScaleTo(newest, 1, 0.15f));
}

void TilesHopGameUI::PlayScoreBonusTextEffect(Judgement judgement, const std::string& text) {
  const int order = 25;
  if (scoreBonusText) scoreBonusText->PlayEffectByState(judgement, text, "", order);
}

void TilesHopGameUI::ShowLoading(bool on) {
  if (loadingTextObj) loadingTextObj->SetActive(on);
}

void UIManager::Started() {
  if (bestScoreText) bestScoreText->SetText(std::to_string(SavingHandler::Instance().bestScore));
}

void UIManager::CloseMenu() {
  menuAnim->SetTrigger("Close");
  gameUI->Show();
}

}  // namespace quorvel::TilesHop
