#include "play/data_transaction.h"

#include "catalogue/level_controller.h"

namespace quorvel {

REGISTER(DataTransaction)

int DataTransaction::ClearPercent() const {
  const int hits = perfectCount + goodCount + coolCount;
  return TotalNote() < 1 ? 0 : int(100. * hits / TotalNote());
}

bool DataTransaction::IsDefault() const {
  return gameAccuracy == 0 && topPercent == 0 && TotalNote() == 0 && ratingFC.empty() &&
         gameResult == GameResultType::LOSE && coinBonus == 0 && xCoinTimes == 1;
}

void DataTransaction::InitDataForTestCase() {
  gameAccuracy = 100;
  topPercent = 1;
  perfectCount = 100, goodCount = 212, coolCount = 123, badCount = 121, missCount = 121;
  ratingFC = "FC";
  gameResult = GameResultType::WIN;
  coinBonus = 100;
  xCoinTimes = 1;

  matchRecorder = std::make_shared<MatchRecorder>();
  MatchRecorder& record = *matchRecorder;
  record.PerfectCount = 100, record.GoodCount = 212, record.CoolCount = 123, record.MissCount = 121;
  record.Score = 123;
  record.Difficulty = Difficulty::normal;
  record.Date = DateTime::Now();
  record.Week = 1;
  record.WeekId = record.SongId = "1";
  record.IsClearWeek = true;
  record.Accuracy = 60;
  if (LevelController::ins) LevelController::ins->scores.currentScore = record.Score;
  ratingLevel = RatingLevel::Good;
  onFinishedSongActivity = std::make_shared<FinishedSongActivity>(matchRecorder);
}

}  // namespace quorvel
