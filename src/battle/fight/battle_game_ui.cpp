/*
 * Shows how well both singers do in a battle, and turns the pause button into a question whether
 * to leave. The figures are read anew from the running battle at each update; the state kept here
 * is whether the question is open. TogglePause opens it, Frame watches it, and the end of the song
 * or of the scene closes it. StandBesideSingers exchanges the labels that UpdateScoreInfo writes
 * to, so a second call would undo the first.
 */
#include "battle/fight/battle_game_ui.h"

#include <cmath>

#include "core/format.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/setting_controller.h"
#include "play/health_bar.h"
#include "play/scoring.h"
#include "play/song_view.h"
#include "ui/popups/common_popup.h"

namespace quorvel {

REGISTER(BattleGameUI)

BattleGameController* BattleGameUI::Game() {
  // Null when the running game is not a battle. UpdateScoreInfo and TogglePause test for that; the
  // other callers need a battle to be running.
  return dynamic_cast<BattleGameController*>(GameController::THIS.Get());
}

static std::string LineOf(const BaseUser& who, float accuracy) {
  return Translated("{0}\nAccuracy:{1:F2}%", TextUtils::NameToShow(who.name), accuracy);
}

void BattleGameUI::UpdateScoreInfo() {
  const BattleGameController* battle = Game();
  if (!battle || !battle->Foe()) return;
  songName->SetText(battle->play.song->songName);
  textInfo->SetText(LineOf(*BattleGameConfiguration::Instance().Player, battle->scoring.match.Accuracy()));
  battleTextInfo->SetText(LineOf(*battle->GetBattle().Foe, battle->Foe()->Accuracy()));
  // Rounded once, with the foe given the rest, so that the two always add up to 100: a rate of
  // 0.625 gives 63% and 37%, where rounding each alone would give 63% and 38%.
  const int share = int(std::lround(battle->GetHealthRate() * 100));
  playerHealth->SetText(Format("{0}%", share));
  opponentHealth->SetText(Format("{0}%", 100 - share));
}

void BattleGameUI::ApplyHudVisibility() {
  GameUI::ApplyHudVisibility();
  if (lines) lines->SetActive(SettingController::IsShowHUD);
}

void BattleGameUI::StandBesideSingers() {
  BattleGameController& battle = *Game();
  if (!battle.play.isSwapCharacter) return;
  // From here on textInfo is the label on the other side, so UpdateScoreInfo needs no case for who
  // stands where. The second swap lets each colour follow its singer.
  std::swap(textInfo, battleTextInfo);
  std::swap(textInfo->color, battleTextInfo->color);  // as the bar has them
  std::swap(playerHealth, opponentHealth);
  for (Object* part : battle.healthBar->Owner().Children()) part->scale.x *= -1;
}

void BattleGameUI::MakeRoomForFoe() {
  const BattleGameController& battle = *Game();
  if (!battle.play.isSwapCharacter || battle.view.isWide) return;
  // The sign is forced rather than flipped because this runs at every change of shape: 120 becomes
  // -120 and stays there.
  for (auto& part : besideFoe) part->position.x = -std::abs(part->position.x);
}

// ==== leaving ====

// Whoever waits for a foe in vain may go.
void BattleGameUI::TogglePause() {
  BattleGameController* battle = Game();
  if (!battle) return;
  if (battle->IsWaitingForFoe()) return battle->GotoBattleScene();
  if (battle->isPlaying() && !isAsking_) ShowExitBattleConfirmPopup();
}

static const char* WhatLeavingMeans(const Battle& battle) {
  if (battle.IsTrainerMatch()) return "This is only practice: leaving costs nothing.";
  return battle.IsInvitationMatch ? "Leave your friend alone. Are you sure?"
                                  : "You will lose crowns if you exit during battle. Are you sure?";
}

void BattleGameUI::ShowExitBattleConfirmPopup() {
  auto leave = [battle = Ref<BattleGameController>(Game())] {
    CommonPopup::ins().Hide();
    if (battle) battle->QuitBattleWithPenalty();
  };
  isAsking_ = true;
  CommonPopup::ins().Show(Translated("Exit Battle?"), Translated(WhatLeavingMeans(Game()->GetBattle())),
                          {{Translated("EXIT"), leave}, {Translated("CANCEL"), {}}}, true);
}

// The battle goes on behind the question, and may end before the answer comes.
void BattleGameUI::Frame() {
  GameUI::Frame();
  if (!isAsking_) return;
  // CANCEL has no callback, so the popup itself is asked whether the question is still open. This
  // comes before the test below, which then leaves an answered question alone.
  isAsking_ = CommonPopup::ins().IsShown();
  if (!Game()->isPlaying()) HideExitPopup();
}

void BattleGameUI::HideExitPopup() {
  // The popup is shared, so it is hidden only while the flag says that this question is in it.
  if (std::exchange(isAsking_, false)) CommonPopup::ins().Hide();
}

void BattleGameUI::Destroyed() {
  HideExitPopup();
  GameUI::Destroyed();
}

}  // namespace quorvel
