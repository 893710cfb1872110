// What a played song hands on to the screens that follow it.
#pragma once
#include "achievements/game_activity_center.h"
#include "catalogue/weeks.h"
#include "core/singleton.h"
#include "economy/gacha.h"
#include "play/judgement.h"

namespace quorvel {

ENUM(GameResultType, WIN, LOSE, CHALLENGE_BROKEN)

// Nobody clears it as a whole: each way to play writes what it knows, and the rest stays.
class DataTransaction : public Singleton<DataTransaction> {
 public:
  GameResultType gameResult = GameResultType::LOSE;
  int perfectCount = 0, goodCount = 0, coolCount = 0, badCount = 0, missCount = 0;
  float gameAccuracy = 0;  // in percent
  int topPercent = 0;      // the player belongs to the best so many of a hundred
  std::string ratingFC, ratingAccuracy;
  RatingLevel ratingLevel = RatingLevel::None;
  bool hasCustomSong = false;  // part of a song, or another's music: it sets no records
  MatchRecorderPtr matchRecorder;

  // ---- earned, and already given ----
  int coinBonus = 0;
  int xCoinTimes = 1;  // for the singer's gift of finding coins
  std::vector<GachaItemData> listGachaItemRewards;
  std::optional<WonWeek> wonWeek;  // if it was the last song of one
  int playerPP = 0;                // performance points

  // ---- of other ways to play ----
  int totalDisk = 0;                                             // pieces of food that were caught
  std::shared_ptr<FinishedSongActivity> onFinishedSongActivity;  // of a challenge

  // ---- a better grade than ever before, for the song list ----
  RatingLevel ratingLevelFreePlay = RatingLevel::None, ratingLevelFreeplayBefore = RatingLevel::None;
  Difficulty difficultModeFreePlay = Difficulty::easy;
  std::string songIdNewRatingFreePlay;

  int TotalNote() const { return perfectCount + goodCount + coolCount + badCount + missCount; }
  int ClearPercent() const;  // of the notes that were hit better than badly
  bool IsWin() const { return gameResult == GameResultType::WIN; }
  bool IsDefault() const;      // no song has been played yet
  void InitDataForTestCase();  // one to look at, for a result screen that is opened by itself

 private:
  FIELDS(DataTransaction, Component)
};

}  // namespace quorvel
