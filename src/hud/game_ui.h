// What stands around the play field while a song runs: the score line, the way to pause it, the countdown,
// the way past the story before it, and the panels that interrupt or end it. Ways to play that show something
// else derive from it.
#pragma once
#include "engine/draw/label.h"
#include "hud/fc_rating_icon_controller.h"
#include "hud/game_over_controller.h"
#include "hud/intro_data.h"
#include "hud/replay_game.h"
#include "play/song_screen.h"

namespace quorvel {

class GameController;
struct Play;

class GameUI : public SongScreen {
 public:
  // ---- as the song goes ----
  void StartAnimation() override;
  void EndAnimation() override;
  void StartLessons() override;
  void StartGameCount() override;
  void UpdateScoreInfo() override;
  void ReplacePart(Object& part, Object& by) override;
  void ApplySetting();  // the player has changed something meanwhile
  void HideSkipButton() { Show(gButtonSkip, false); }

  // ---- a pause, on a panel that may be a PauseGameUI ----
  void OnPauseButtonClick(Ref<Object> panel);
  void OnPauseScreenPlayButtonClick(Ref<Object> panel);
  void OnPauseScreenExitButtonClick();
  void GoOnWithReward();       // after a watched ad
  virtual void TogglePause();  // by a key
  void OnBackKey();            // the first song cannot be paused, but left

  // ---- for scenes that show the result themselves ----
  virtual void ShowResultScreen();
  void ShowWeekClearScreen() override;

  // ---- when health has run out (game_ui_death.cpp) ----
  bool PreGameOver(std::function<void()> onFinish) override;
  bool ShowGameOverScreen(Ref<Animator> custom) override;
  void OnBtnReplayClick();
  void OnBtnHomeClick();
  bool ShowReplayScreen() override;  // the offer to come back
  void ShowAdsRewardToRevival();

  Ref<Object> hudContainer;
  Ref<Object> HudContainer() const override { return hudContainer; }
  void ShowChat(const std::string& speaker, const std::string& text) override;
  std::vector<Ref<Object>> listStartGame;  // all that is there only while the song is played

  FIELDS(GameUI, SongScreen, hudContainer, listStartGame, textScore, textInfo, fcRatingIconController,
         buttonPause, pausePanel, gStartGameCountDown, gButtonSkip, gButtonSkipTutorial, gGameResult,
         gWeekClear, gGameOver, gReplayScreen, gReplayAutoScreen, hands)

 protected:
  void Created() override;
  void Started() override;
  void Frame() override;
  void AppPaused(bool paused) override;
  void Destroyed() override;

  static void Show(const Ref<Object>& part, bool shown) {
    if (part) part->SetActive(shown);
  }
  virtual const char* LineFor(const Play& play) const;  // the words of the score line
  virtual bool NeedsButtons() const;                    // keys and pads lead to them, not to notes
  void ShowHud(bool shown);
  virtual void ApplyHudVisibility();

  // Whatever a scene does not have is passed over.
  Ref<Label> textScore, textInfo;  // what counts, and figures for the curious
  Ref<FCRatingIconController> fcRatingIconController;
  Ref<Object> buttonPause, pausePanel;
  Ref<Object> hands;                   // lead keys and pads to buttons, while they hit no notes
  Ref<IntroData> gStartGameCountDown;  // the countdown of songs that bring none
  Ref<Object> gButtonSkip, gButtonSkipTutorial;
  Ref<Object> gGameResult, gWeekClear;
  Ref<GameOverController> gGameOver;
  Ref<ReplayGame> gReplayScreen, gReplayAutoScreen;  // the latter answers by itself

 private:
  std::string ScoreLine() const;
  static int ScoreOfTheRun();
  void EndPause(const Ref<Object>& panel);
  bool IsPanelOpen() const;
  void LeaveGameOver(void (GameController::*where)());
  void HideReplayScreens();
  void StopGameCount();
  Routine CountDown();
  Ref<IntroData> PrepareCountdown();

  bool isLesson_ = false;
  Ref<IntroData> introData;  // the countdown in use
  RoutineHandle countdownRoutine;
};

}  // namespace quorvel
