// The screen "battle-result", over the stage of a battle that has ended: who has won, and what that has
// brought. All of it has been booked before.
#pragma once
#include "engine/draw/label.h"
#include "online/client/battle_game_configuration.h"
#include "online/features/player_ui.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class BattleResult : public Page {
 public:
  void Show(const std::string& about) override;
  void GoToHome();  // to the lobby

 private:
  Routine Tell(BattleEnd end);
  Routine CountCups(BattleEnd end);
  Routine CountCoins(BattleEnd end);
  void ShowBar();
  void ShowGameInformation(const BattleEnd& end);

  std::vector<Ref<Object>> titles;  // by outcome
  Ref<Object> gCup, gCoin, gameInformation, homeButton;
  Ref<Object> confetti;
  Ref<Object> uncounted;             // in place of the trophies
  Ref<Object> bar;                   // where that of the song stands once more
  Ref<Label> txtCup, totalCup;       // won or lost; and how many that makes
  Ref<Label> txtCoinBonus, txtCoin;  // the same for coins
  Ref<Label> playerGameInformation, foeGameInformation;
  Ref<PlayerUI> playerUi, foeUi;
  Color winnerColor;      // of their name, and of the better figures
  float animTime = 0.5f;  // between two things that come to light

  FIELDS(BattleResult, Page, titles, gCup, gCoin, gameInformation, homeButton, confetti, uncounted, bar,
         txtCup, totalCup, txtCoinBonus, txtCoin, playerGameInformation, foeGameInformation, playerUi, foeUi,
         winnerColor, animTime)
};

}  // namespace quorvel
