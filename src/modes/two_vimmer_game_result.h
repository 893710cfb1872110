// How two people at one device have sung against each other.
#pragma once
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "hud/game_result_scene_controller.h"
#include "modes/two_vimmer_match.h"

namespace quorvel {

class TwoVimmerGameResult : public Component {
 public:
  void Show(TwoVimmerMatchPtr match);
  void OnClickBtnReplay();
  void OnClickBtnUnlockAndReplay();  // for an ad

 private:
  Routine Tell(TwoVimmerMatchPtr match);
  void Celebrate(Object& winner, Object& loser);
  static void Hop(Image& face);
  static void ShowPlayer(const TwoVimmerPlayerStats& stats, bool hasLost, Image& icon, Label& tag,
                         Label& counts);

  Ref<Label> gameResult;
  Ref<Object> firstPlayerContainer, secondPlayerContainer,
      buttonContainer;  // in the order in which they come
  Ref<Image> firstPlayerIcon, secondPlayerIcon;
  Ref<Label> txtFirstPlayerTag, txtSecondPlayerTag;
  Ref<Label> firstPlayerGameInformation, secondPlayerGameInformation;
  Ref<Object> btnReplay, btnUnlockAndReplay;
  Ref<Object> cup, confetti;  // for the winner
  float animTime = 0.5f;      // seconds between them

  FIELDS(TwoVimmerGameResult, Component, gameResult, firstPlayerContainer, secondPlayerContainer,
         buttonContainer, firstPlayerIcon, secondPlayerIcon, txtFirstPlayerTag, txtSecondPlayerTag,
         firstPlayerGameInformation, secondPlayerGameInformation, btnReplay, btnUnlockAndReplay, cup,
         confetti, animTime)
};

// The song has told its end already: the scene only shows it.
class TwoVimmerGameResultController : public GameResultSceneController {
  void OnResultSceneStarted() override;

  Ref<TwoVimmerGameResult> twoVimmerGameResult;

  FIELDS(TwoVimmerGameResultController, GameResultSceneController, twoVimmerGameResult)
};

}  // namespace quorvel
