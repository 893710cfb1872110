// What the screen shows of a ball's song beside what all songs show: three stars, which the way through the
// song brings. Buttons of a scene may call the rest.
#pragma once
#include "core/singleton.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/widgets/rect_transform.h"
#include "play/text_score_bonus_effect.h"

namespace quorvel::TilesHop {

class TilesHopGameUI : public Component {
 public:
  void UpdateScoreUI(int score);
  void UpdateProgressStar(float part);  // of the way to the last star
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
class UIManager : public Singleton<UIManager> {
 public:
  void CloseMenu();
  void ShowHUD(bool) {}  // the song shows its own

 private:
  void Started() override;

  Ref<Object> HUDPanel;
  Ref<Animator> menuAnim;
  Ref<TilesHopGameUI> gameUI;
  Ref<Label> bestScoreText;

  FIELDS(UIManager, Component, HUDPanel, menuAnim, gameUI, bestScoreText)
};

}  // namespace quorvel::TilesHop
