// How a song went: told number by number, with a grade, a cheer or a comfort, and the ways on.
#pragma once
#include "core/quorvel.h"
#include "engine/media/clip.h"
#include "engine/motion/figure.h"
#include "engine/widgets/image.h"

namespace engine {
class Label;
}

namespace quorvel {

class NumberRunning;

class JOVGameResult : public Component {
 public:
  virtual void OnClickBtnNext();
  virtual void OnClickBtnReplay();
  void OnClickBtnHome();
  virtual void OnClickButtonUnlockByCoinAndNext();

 protected:
  void Enabled() override;
  void Started() override;
  virtual Routine RevealResult();
  virtual void SetupButtons();

 private:
  void ShowScore();
  std::vector<std::string> Numbers() const;
  void OnAccuracyCountFinished();
  void ShowOutcome();

  // ---- what is told. Whatever a screen does not have is passed over ----
  Ref<Label> gameResultText, txtSongName, txtScore;
  std::vector<Ref<Label>> numbers;  // PERFECT, GOOD, COOL, BAD, missed notes, best combo, accuracy
  Ref<Object> gNewHighScore;
  Ref<Object> coinRewardInfo;
  Ref<Label> txtCoinBonus;
  Ref<NumberRunning> accuracyNumberRunning;

  // ---- how it is taken ----
  Ref<Image> rating, ratingFC;  // drawn grades, by their names
  Ref<Figure> singer;
  ClipPtr bgmNormal, bgmPerfect, bgmShit;

  // ---- ways on ----
  Ref<Object> btnHome, btnNext, btnReplay, btnUnlockByCoinAndNext;
  Ref<Label> txtNumCoinNeedNextSong;

  bool revealed = false;

  FIELDS(JOVGameResult, Component, gameResultText, txtSongName, txtScore, numbers, gNewHighScore,
         coinRewardInfo, txtCoinBonus, accuracyNumberRunning, rating, ratingFC, singer, bgmNormal, bgmPerfect,
         bgmShit, btnHome, btnNext, btnReplay, btnUnlockByCoinAndNext, txtNumCoinNeedNextSong)
};

}  // namespace quorvel
