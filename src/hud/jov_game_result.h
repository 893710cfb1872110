// How a song went: told line by line, with a grade, a cheer or a comfort, and the ways on.
#pragma once
#include "catalogue/judgement.h"
#include "catalogue/song.h"
#include "engine/media/clip.h"
#include "engine/motion/figure.h"
#include "engine/widgets/image.h"
#include "hud/telling.h"

namespace engine {
class Label;
}

namespace quorvel {

class BannerAds;
class CoinRewardInfo;
struct PlayOutcome;
struct WayOn;
class NumberRunning;

class JOVGameResult : public Component {
 public:
  // ---- ways on (jov_game_result_ways.cpp) ----
  void OnClickBtnHome();
  virtual void OnClickBtnNext();
  virtual void OnClickBtnReplay();
  virtual void OnClickBtnReplayPractice();
  virtual void OnClickBtnUnlockAndNext();
  virtual void OnClickButtonUnlockByCoinAndNext();
  void OnClickBtnUnlockAndReplay();

  // ---- how others did ----
  void OpenSongLeaderboard();
  void OpenPPRanking();
  void OpenEventLeaderboard();

 protected:
  void Enabled() override;
  void Started() override;
  void Frame() override;
  virtual Routine RevealResult();
  virtual void SetupButtons();

  static const PlayOutcome& Sung();
  Ref<Label> txtResult;  // remarks
  Ref<Object> btnHome, btnReplay;
  Ref<Object> onlyReplay;  // in its place where no next song invites
  bool revealed = false;
  Telling telling;

 private:
  void ShowBanner();
  void ShowScore();
  std::vector<std::string> Numbers() const;
  std::string Remarks() const;
  void CountAccuracy(int from);
  void OnAccuracyCountFinished();
  void ShowOutcomeGroups();
  Ref<Object> GroupOf(RatingLevel level) const;
  void ShowWayToCurrentSong(const WayOn& way, bool isOnlyOne);
  void ShowWayToNextSong(const WayOn& way);
  void NameNextSong(const std::string& name);
  void SetupLeaderboards();
  void PostRun() const;
  void UnlockNextSongByCoin();

  // ---- what is told. Whatever a screen does not have is passed over ----
  Ref<Label> gameResultText, txtSongName, txtScore;
  std::vector<Ref<Label>> numbers;  // in the order of Numbers()
  Ref<Object> gNewHighScore;
  Ref<CoinRewardInfo> coinRewardInfo;
  Ref<NumberRunning> accuracyNumberRunning;
  Ref<Object> container;  // of the songs that could follow
  Ref<BannerAds> banner;  // of the older service, for the week that was sung

  // ---- how it is taken ----
  Ref<Object> groupWin, groupLose;
  Ref<Object> groupShit, groupGood, groupGreat, groupExcellent, groupPerfect;
  Ref<Image> rating, ratingFC;  // drawn grades, by their names
  Ref<Label> ratingName;
  Ref<Figure> singer, companion;
  ClipPtr bgmNormal, bgmPerfect, bgmShit;

  // ---- ways on ----
  Ref<Object> gCloudResult;  // after a shared song, in place of home: back to where it was found
  Ref<Object> btnNext, btnReplayPractice;
  Ref<Label> nextSongName;  // on that button, below its text
  Ref<Object> btnUnlockAndNext, btnUnlockByCoinAndNext, btnUnlockAndReplay;
  Ref<Label> txtNumAdsRemainCurrentSong, txtNumAdsRemainNextSong, txtNumCoinNeedNextSong;
  Ref<Object> buttonLeaderboard, buttonLeaderboardPP, buttonLeaderboardEvent;

  bool isOutcomeShown = false;

  FIELDS(JOVGameResult, Component, gameResultText, txtSongName, txtScore, numbers, txtResult, gNewHighScore,
         coinRewardInfo, accuracyNumberRunning, container, banner, groupWin, groupLose, groupShit, groupGood,
         groupGreat, groupExcellent, groupPerfect, rating, ratingFC, ratingName, singer, companion, bgmNormal,
         bgmPerfect, bgmShit, btnHome, gCloudResult, btnNext, nextSongName, btnReplay, onlyReplay,
         btnReplayPractice, btnUnlockAndNext, btnUnlockByCoinAndNext, btnUnlockAndReplay,
         txtNumAdsRemainCurrentSong, txtNumAdsRemainNextSong, txtNumCoinNeedNextSong, buttonLeaderboard,
         buttonLeaderboardPP, buttonLeaderboardEvent)
};

}  // namespace quorvel
