// The main menu: which way to play, and which song.
#pragma once
#include "selection/songs/tapped_song.h"
#include "selection/weeks/week_select.h"

namespace quorvel {

// The menu's sub-screens. Their names stand in players' files.
ENUM(ModeSelectSubScreen, StoryMode, FreePlay, FreePlayLandscape, FreePlayShotting, TwoVimmer, CharacterTest,
     StoryModeNoteUp, Challenge, PracticeFreePlay, character, TilesHopFreePlay, EventRegular, EventFarming,
     EventPPRanking)

class ModeSelectController : public SceneController, public WeekPlay {
 public:
  static inline Ref<ModeSelectController> ins;
  static inline std::string preSubscene;  // opens when the menu comes next

  void OnScreensChanged() override;
  void OpenSubScreen(const std::string& name) override;  // "search_abc": the songs with these letters

  // ---- ways to play. The first button that leaves the menu is the last that counts ----
  void OnClickStoryMode();
  void OnClickStoryModeNoteUp();
  void OnClickFreePlay();
  void OnClickFreePlayLandscape();
  void OnClickFreePlayShottingGame();
  void OnClickFreePlayTwoVimmer();
  void OnClickFreePlayTilesHop();
  void OnClickTilesHopFreePlay();
  void OnClickCharacterTestMode();
  void OnClickCharacterTestV2Mode();
  void OnClickPracticeFreePlay();
  void OnChallengeMenuClicked();
  void OnClickFoodMode();

  // ---- the chosen week ----
  void OnClickStartStoryMode() override;
  void OnClickTryWeekWithGem() override;
  void OnClickTryWeekWithAds() override;

  // ---- other screens ----
  void OnClickRegularEvent();
  void OnOnlineButtonClicked();
  void OnClickEvent(const std::string& sceneName);
  void OnClickHome();
  void OnCloudSongButtonClicked();
  void OnClickShop();
  void OnClickLeaderBoard();
  void OnClickPlayerPPRankingButton();

 private:
  void Created() override;
  void Started() override;

  void Choose(GameMode mode, ModeSelectSubScreen screen, const std::string& eventName);
  static void TrackClick(const std::string& name);
  Routine LoadSceneAfterDelay(std::string sceneName);

  void PlayWeek(std::optional<WayIn> wayIn);
  static bool UnlockWeek(int week, GameMode mode);  // false: it was open before

  Ref<Object> menu;  // shows while no screen covers it

  FIELDS(ModeSelectController, SceneController, menu)
};

}  // namespace quorvel
