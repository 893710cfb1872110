// Hands what came of a song on to the screens that follow it.
#pragma once
#include "catalogue/outcome.h"
#include "core/singleton.h"

namespace quorvel {

class DataTransaction : public Singleton<DataTransaction> {
 public:
  PlayOutcomePtr outcome = std::make_shared<PlayOutcome>();  // of the last song that has ended
  PlayOutcomePtr newGrade;  // that was better than ever before: for the song list
  RatingLevel ratingLevelFreeplayBefore = RatingLevel::None;  // the best one until then

  int totalDisk = 0;  // pieces of food that were caught

  // ---- what stands in the outcome ----
  const MatchRecorderPtr& matchRecorder() const { return outcome; }
  GameResultType gameResult() const { return outcome->gameResult; }
  bool IsWin() const { return outcome->IsWin(); }
  int perfectCount() const { return outcome->card.perfectCount; }
  int goodCount() const { return outcome->card.goodCount; }
  int coolCount() const { return outcome->card.coolCount; }
  int badCount() const { return outcome->card.badCount; }
  int missCount() const { return outcome->card.missCount; }
  float gameAccuracy() const { return outcome->card.GetAccuracy(); }
  std::string ratingAccuracy() const { return outcome->card.GetAccuracyRating(); }
  std::string ratingFC() const { return outcome->card.GetRatingFC(); }
  RatingLevel ratingLevel() const { return outcome->ratingLevel; }
  int topPercent() const { return outcome->topPercent; }
  int coinBonus() const { return outcome->coinBonus; }
  int playerPP() const { return outcome->playerPP; }

  bool IsDefault() const { return !outcome->play.song; }  // no song has been played yet
  void InitDataForTestCase();  // one to look at, for a result screen that is opened by itself

 private:
  FIELDS(DataTransaction, Component)
};

}  // namespace quorvel
