// The main menu: which way to play, and which song.
#pragma once
#include "core/modes.h"
#include "selection/songs/tapped_song.h"
#include "selection/weeks/week_select.h"

namespace quorvel {

struct WayToPlay;

class ModeSelectController : public SceneController, public WeekPlay {
 public:
  static inline Ref<ModeSelectController> ins;
  static inline std::string preSubscene;  // opens when the menu comes next

  void OnScreensChanged() override;
  void OpenSubScreen(const std::string& name) override;  // "search_abc": the songs with these letters

  // ---- where a banner leads: to a sub-screen, and there to a week, a mod or a look; or to an event ----
  struct Target {
    std::string screenType, screenId;
  };
  static inline std::optional<Target> preTarget;  // when the menu comes next
  bool Follow(const Target& target);              // false: there is no such place, or no longer
  static bool OpenEvent(const EventPtr& event);   // also from other scenes

  // ---- ways to play (screens/ways_to_play.h). The first that leaves the menu is the last that counts ----
  void Choose(GameMode way);
  void ChooseWay(const WayToPlay& way);
  void OnClickStoryMode() { Choose(GameMode::StoryMode); }
  void OnClickStoryModeNoteUp() { Choose(GameMode::StoryModeNoteUp); }
  void OnClickFreePlay() { Choose(GameMode::FreePlay); }
  void OnClickFreePlayLandscape() { Choose(GameMode::FreePlayLandscape); }
  void OnClickFreePlayShottingGame() { Choose(GameMode::FreePlayShottingGame); }
  void OnClickFreePlayTwoVimmer() { Choose(GameMode::TwoVimmer); }
  void OnClickFreePlayTilesHop();
  void OnClickTilesHopFreePlay() { Choose(GameMode::TilesHopFreePlay); }
  void OnClickCharacterTestMode() { Choose(GameMode::CharacterTest); }
  void OnClickCharacterTestV2Mode() { Choose(GameMode::CharacterTestV2); }
  void OnClickPracticeFreePlay() { Choose(GameMode::PracticeFreePlay); }
  void OnChallengeMenuClicked() { Choose(GameMode::Challenge); }
  void OnClickFoodMode() { Choose(GameMode::Food); }
  void OnOnlineButtonClicked() override;
  void OnCloudSongButtonClicked() { Choose(GameMode::Cloud); }

  // ---- the chosen week ----
  void OnClickStartStoryMode() override;
  void OnClickTryWeekWithGem() override;
  void OnClickTryWeekWithAds() override;

  // ---- other screens ----
  void OnClickRegularEvent();
  void OnClickEvent(const std::string& sceneName);
  void OnClickHome();
  void OnClickShop();
  void OnClickLeaderBoard();
  void OnClickPlayerPPRankingButton();

 private:
  void Created() override;
  void Started() override;
  void Destroyed() override;

  void OpenWay(const WayToPlay& way);
  static void TrackClick(const std::string& name);

  void PlayWeek(std::optional<WayIn> wayIn);
  static bool UnlockWeek(int week, GameMode mode);  // false: it was open before

  Ref<Object> menu;  // shows while no screen covers it

  FIELDS(ModeSelectController, SceneController, menu)
};

}  // namespace quorvel
