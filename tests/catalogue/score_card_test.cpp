#include "catalogue/score_card.h"

#include <gtest/gtest.h>

#include "core/new_player.h"

using namespace quorvel;

namespace {

ScoreCard Sung(int perfect, int good, int cool, int bad, int miss) {
  ScoreCard card;
  const std::pair<Judgement, int> hits[] = {
      {Judgement::PERFECT, perfect}, {Judgement::GOOD, good}, {Judgement::COOL, cool}, {Judgement::BAD, bad}};
  for (auto [judgement, times] : hits)
    for (int i = 0; i < times; ++i) card.Count(judgement);
  for (int i = 0; i < miss; ++i) card.CountMiss();
  return card;
}

}  // namespace

TEST(Judgement, DependsOnTheDistanceFromTheLine) {
  struct {
    float distance, scale;
    Judgement judgement;
  } cases[] = {{0, 1, Judgement::PERFECT},  {0.5f, 1, Judgement::PERFECT}, {0.5001f, 1, Judgement::GOOD},
               {0.75f, 1, Judgement::GOOD}, {0.9f, 1, Judgement::COOL},    {0.91f, 1, Judgement::BAD},
               {1.5f, 1, Judgement::BAD},   {1, 2, Judgement::PERFECT},    {1.01f, 2, Judgement::GOOD}};
  for (auto [distance, scale, judgement] : cases)
    for (float beyond : {distance, -distance}) EXPECT_EQ(Judge(beyond, scale), judgement) << beyond;
}

TEST(Judgement, WindowsLastAsLongAtEverySpeedUpToALimit) {
  EXPECT_EQ(JudgementScale(0.5f), 0.5f);
  EXPECT_EQ(JudgementScale(1), 1);
  EXPECT_EQ(JudgementScale(3), GameConfig.MAX_MULTI_TOUCH_AREA);
}

using JudgementInWords = NewPlayer;
TEST_F(JudgementInWords, TellsHowLateAHitWas) {
  EXPECT_EQ(TimingText(0.0123456f), "12 ms late");
  EXPECT_EQ(TimingText(-0.05f), "50 ms early");
  EXPECT_EQ(TimingText(0), "0 ms");
}

TEST(Judgement, RatesAWholeSong) {
  struct {
    int clear;
    const char* fullCombo;
    bool win, bot, practice;
    RatingLevel level;
  } cases[] = {{100, "SFC", true, false, false, RatingLevel::PerfectGold},
               {100, "GFC", true, false, false, RatingLevel::Perfect},
               {99, "SDCB", true, false, false, RatingLevel::Excellent},
               {89, "Clear", true, false, false, RatingLevel::Great},
               {69, "Clear", true, false, false, RatingLevel::Good},
               {49, "Clear", true, false, false, RatingLevel::Bad},
               {100, "SFC", false, false, false, RatingLevel::Bad},
               {100, "SFC", true, true, false, RatingLevel::None},
               {100, "SFC", true, false, true, RatingLevel::None}};
  for (auto& [clear, fullCombo, win, bot, practice, level] : cases)
    EXPECT_EQ(GetRatingLevel(clear, fullCombo, win, bot, practice), level) << clear << " " << fullCombo;
}

TEST(ScoreCard, KnowsHowWellTheSongGoes) {
  struct {
    ScoreCard card;
    float accuracy;
    const char *rating, *fullCombo;
    int combo;
  } cases[] = {{Sung(0, 0, 0, 0, 0), 100, "S+", "?", 0},     {Sung(5, 0, 0, 0, 0), 100, "S+", "SFC", 5},
               {Sung(2, 1, 0, 0, 0), 91.66f, "A", "GFC", 3}, {Sung(1, 1, 1, 1, 0), 62.5f, "D", "FC", 4},
               {Sung(91, 0, 0, 0, 9), 91, "A", "SDCB", 0},   {Sung(90, 0, 0, 0, 10), 90, "A", "Clear", 0},
               {Sung(0, 0, 0, 0, 1), 0, "X", "SDCB", 0}};
  for (auto& [card, accuracy, rating, fullCombo, combo] : cases) {
    EXPECT_FLOAT_EQ(card.GetAccuracy(), accuracy);
    EXPECT_EQ(card.GetAccuracyRating(), rating) << accuracy;
    EXPECT_EQ(card.GetRatingFC(), fullCombo) << accuracy;
    EXPECT_EQ(card.combo, combo) << accuracy;
  }
  EXPECT_EQ(Sung(3, 0, 0, 0, 1).bestCombo, 3);
}

TEST(ScoreCard, RoundsItsPercentDown) {
  EXPECT_EQ(Sung(0, 0, 0, 0, 0).ClearPercent(), 0);
  EXPECT_EQ(Sung(1, 0, 0, 0, 2).ClearPercent(), 33);
}

TEST(ScoreCard, PlacesThePlayerAmongAHundred) {
  EXPECT_EQ(Sung(5, 0, 5, 0, 0).GetTopPercent(10), 25) << "accuracy 75, half of them perfect";
  EXPECT_EQ(Sung(10, 0, 0, 0, 0).GetTopPercent(10), 1);
  EXPECT_EQ(Sung(0, 0, 0, 0, 5).GetTopPercent(5), 99);
  EXPECT_EQ(Sung(0, 0, 0, 0, 0).GetTopPercent(0), 1);
}

TEST(ScoreCard, PaysAComboOnlyForPerfectHits) {
  ScoreCard card = Sung(5, 0, 0, 0, 0);
  EXPECT_EQ(card.GetScoreTouchedBonus(Judgement::PERFECT), 7);
  EXPECT_EQ(card.GetScoreTouchedBonus(Judgement::GOOD), 2);
  EXPECT_EQ(card.GetScoreTouchedBonus(Judgement::COOL), 1);
  EXPECT_EQ(card.GetScoreTouchedBonus(Judgement::BAD), 0);
}
