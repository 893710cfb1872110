/*
 * Fills the outcome with made-up figures of a won song, so that a result screen has something to
 * show without a song having been played.
 */
#include "play/data_transaction.h"

namespace quorvel {

REGISTER(DataTransaction)

void DataTransaction::InitDataForTestCase() {
  auto song = std::make_shared<Song>();
  song->id = song->weekId = "1";
  song->week = 1;
  // A new outcome takes the place of the old one, so whoever still holds the old one sees no
  // change. As it has a song, IsDefault is false from here on.
  outcome = std::make_shared<PlayOutcome>(PlayOutcome{.play = {.song = song},
                                                      .gameResult = GameResultType::WIN,
                                                      .date = DateTime::Now(),
                                                      .runScore = 123,
                                                      .highScore = 123,
                                                      .topPercent = 1,
                                                      .ratingLevel = RatingLevel::Good,
                                                      .isClearWeek = true,
                                                      .coinBonus = 100});
  ScoreCard& card = outcome->card;
  card.perfectCount = 100, card.goodCount = 212, card.coolCount = 123;
  card.badCount = card.missCount = 121;
  card.score = 123;
}

}  // namespace quorvel
