// What is shown around a battle: who sings how well, and the question whether to leave.
#pragma once
#include "battle/fight/battle_game_controller.h"
#include "hud/game_ui.h"

namespace quorvel {

class BattleGameUI : public GameUI, public StandsBesideSingers {
 public:
  void UpdateScoreInfo() override;
  void StandBesideSingers() override;
  void MakeRoomForFoe() override;
  void TogglePause() override;  // nobody can pause somebody else: it asks whether to leave
  void ShowExitBattleConfirmPopup();

 private:
  void Frame() override;
  void AppPaused(bool) override {}  // the battle itself knows who waits
  void Destroyed() override;
  void ApplyHudVisibility() override;
  static BattleGameController* Game();
  void HideExitPopup();

  Ref<Object> lines;          // all of the following
  Ref<Label> battleTextInfo;  // the foe's line; the player's is textInfo
  Ref<Label> songName;
  Ref<Label> playerHealth, opponentHealth;  // their shares of the bar
  std::vector<Ref<Object>> besideFoe;       // or across from them
  bool isAsking_ = false;

  FIELDS(BattleGameUI, GameUI, lines, battleTextInfo, songName, playerHealth, opponentHealth, besideFoe)
};

}  // namespace quorvel
