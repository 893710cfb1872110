// The weeks of the story: each before its own stage, where its singer dances. Behind them may lie pages that
// promote others. The map, the list and the arrows all lead through SelectWeek, and what they show follows
// the chosen week: LevelController::currentWeek.
#pragma once
#include "selection/songs/select_mode.h"
#include "selection/weeks/mod_list_ui.h"
#include "selection/weeks/week_progression_ui.h"
#include "selection/weeks/week_stage.h"
#include "ui/money/gem_button_ui.h"
#include "ui/popups/banner_ads.h"
#include "ui/widgets/high_score.h"

namespace quorvel {

// The scene in which they are chosen, which begins them.
class WeekPlay {
 public:
  virtual ~WeekPlay() = default;
  virtual void OnClickStartStoryMode() = 0;
  virtual void OnClickTryWeekWithGem() = 0;  // though the week is closed
  virtual void OnClickTryWeekWithAds() = 0;
  virtual void OnOnlineButtonClicked() = 0;  // to those who sing against somebody else
};

class WeekSelect : public Component, public ChoosesWeeks {
 public:
  void SelectWeek(int week) override;
  void NextWeek() { Step(1); }
  void PrevWeek() { Step(-1); }
  static bool CanPlayWeek(int week);

  // ---- the chosen one ----
  void StartWeek() { Play()->OnClickStartStoryMode(); }
  void UnlockWithGem() { Play()->OnClickTryWeekWithGem(); }
  void UnlockWithAd() { Play()->OnClickTryWeekWithAds(); }
  void DownloadWeekData();

  void OnOnlineButtonClicked() { Play()->OnOnlineButtonClicked(); }
  void Reload() { Enabled(); }  // there are other weeks now

 private:
  void Enabled() override;
  void Frame() override;
  Ref<WeekPlay> Play() const { return Owner().InParents<WeekPlay>(); }
  void Step(int by);
  void RefreshWeek();
  void ShowWeek(const Song& first);
  void ShowBanner(const BannerData& banner);
  void RefreshTracks();
  void ShowWayIn(bool isOpen);
  void ShowPrices();
  void UpdateDownloadButton(Id weekId);
  Routine DownloadWeek();

  Ref<Label> currentWeek;            // its title
  std::vector<Ref<Object>> ofWeeks;  // what a banner's page does not have
  Ref<BannerAds> bannerAds;          // and what only that one has
  Ref<HighScore> highScore;
  std::vector<Ref<Object>> listTrack;
  Ref<Object> gLockWeek, gStartGame;
  Ref<GemButtonUI> gemButtonUI;
  Ref<Object> btnWatchAd, btnDownloadWeek;
  Ref<SelectMode> selectMode;
  Ref<WeekProgressionUI> map;
  Ref<ModListUI> modList;
  Ref<WeekStage> stage;

  FIELDS(WeekSelect, Component, currentWeek, ofWeeks, bannerAds, highScore, listTrack, gLockWeek, gStartGame,
         gemButtonUI, btnWatchAd, btnDownloadWeek, selectMode, map, modList, stage)
};

}  // namespace quorvel
