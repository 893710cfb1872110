// What the screen shows of a ball's song beside what all songs show: three stars, which the way through the
// song brings.
#pragma once
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/widgets/rect_transform.h"
#include "play/text_score_bonus_effect.h"

namespace quorvel::TilesHop {

class TilesHopGameUI : public Component {
 public:
  void UpdateScoreUI(int score);
  void UpdateProgressStar(float part);
  void UpdateStarUI(int count);
  void PlayScoreBonusTextEffect(Judgement judgement, const std::string& text);
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
  void ShowLoadingText() { ShowLoading(true); }
  void HideLoadingText() { ShowLoading(false); }

 private:
  void ShowLoading(bool on);

  Ref<TextScoreBonusEffect> scoreBonusText;
  Ref<Label> scoreText;
  Ref<RectTransform> progressStar;
  Ref<Object> star1, star2, star3, loadingTextObj;
  float progressWidth = 1165;

  FIELDS(TilesHopGameUI, Component, scoreBonusText, scoreText, progressStar, star1, star2, star3,
         loadingTextObj, progressWidth)
};

// Leads from a menu that lies over the song to the song.
class UIManager : public Component {
 public:
  void CloseMenu();

 private:
  Ref<Animator> menuAnim;
  Ref<TilesHopGameUI> gameUI;

  FIELDS(UIManager, Component, menuAnim, gameUI)
};

}  // namespace quorvel::TilesHop
