/*
 * Checks how a song for two is balanced and scored. The notes of a chart are divided between both
 * sides, which gives each side a multiplier. The multiplier goes into that player's stats, where
 * judged hits become a score, and the match compares the two scores. Thinning out hurried notes is
 * tested apart, on the notes alone.
 */
#include "modes/two_vimmer_match.h"

#include <gtest/gtest.h>

#include "core/values/game_config.h"

using namespace quorvel;

namespace {

NotePtr MakeNote(bool isPlayers, float length = 0, float time = 0) {
  auto note = std::make_shared<BoxBaseData>();
  note->mustHitSection = isPlayers;
  note->length = length;
  note->start_time = time;
  return note;
}

TwoVimmerPlayerStats Player(int number, double multiplier = 1) {
  return {number, 10, 10, nullptr, multiplier};
}

}  // namespace

// Many short notes against a few long ones.
TEST(TwoVimmerMatch, WhoeverHasFewerNotesGetsMoreForEach) {
  Notes notes;
  for (int i = 0; i < 87; ++i) notes.push_back(MakeNote(i % 5 > 0, i % 5 > 0 ? 0 : 2.f));
  // Every fifth note from 0 to 85 is long, so 18 are long and 69 short. The long ones count 8
  // units each, 144 against 69, and still their singer gets the larger multiplier, having fewer
  // notes to hit. The flag swaps the sides.
  const TwoVimmerChartSplit split(notes, false, 6.25f), swapped(notes, true, 6.25f);
  EXPECT_EQ(split.firstUnits, 69);
  EXPECT_EQ(split.secondUnits, 18 * 8);
  EXPECT_LT(split.firstMultiplier, split.secondMultiplier);
  EXPECT_DOUBLE_EQ(split.firstMultiplier + split.secondMultiplier, 2);
  EXPECT_EQ(swapped.firstMultiplier, split.secondMultiplier);
  TwoVimmerPlayerStats first = Player(1, split.firstMultiplier), second = Player(2, split.secondMultiplier);
  for (int i = 0; i < 69; ++i) first.AddNoteResult(1, Judgement::PERFECT);
  for (int i = 0; i < 18; ++i) second.AddNoteResult(8, Judgement::PERFECT);
  EXPECT_EQ(first.score, second.score) << "neither made a mistake";
}

// What follows soonest goes, but never two in a row. Nobody hurries between two at once.
TEST(TwoVimmerMatch, BothHaveToHurryAsMuch) {
  Notes notes;
  for (float time : {1.f, 1.1f, 1.25f, 1.45f, 2.f}) notes.push_back(MakeNote(true, 0, time));
  for (float time : {3.f, 3.f, 3.2f}) notes.push_back(MakeNote(false, 0, time));
  EvenOut(notes);
  std::vector<float> left;
  for (auto& note : notes)
    if (note->IsInPlay()) left.push_back(note->start_time);
  // 1.1 goes, as it follows after 0.1. 1.25 has the next shortest gap, 0.15, but stands beside a
  // dropped note, so 1.45 goes instead. The two notes at 3 both stay.
  EXPECT_EQ(left, (std::vector<float>{1, 1.25f, 2, 3, 3, 3.2f}));
}

TEST(TwoVimmerMatch, HitsCountAsTheirJudgementAndTheStreakSay) {
  struct Case {
    double multiplier;
    std::vector<Judgement> hits;
    int score;
  };
  using enum Judgement;
  // A streak adds one point to each further PERFECT until 8 is reached. The multiplier applies to
  // the sum: GOOD and COOL make 3, times 1.5 is 4.5, which becomes 4.
  for (auto& [multiplier, hits, score] :
       std::vector<Case>{{1, {PERFECT}, 4},
                         {1, {PERFECT, PERFECT, PERFECT, PERFECT, PERFECT, PERFECT}, 4 + 5 + 6 + 7 + 8 + 8},
                         {1, {BAD, COOL}, 2},
                         {1.5, {GOOD, COOL}, 4},  // halves go to the even neighbour
                         {0.5, {COOL}, 0},
                         {0.4, {COOL, COOL, COOL, COOL, COOL}, 2}}) {
    TwoVimmerPlayerStats player = Player(1, multiplier);
    for (Judgement hit : hits) player.AddNoteResult(1, hit);
    EXPECT_EQ(player.score, score);
    player.RegisterMiss();
    EXPECT_EQ(player.score, score);
    EXPECT_EQ(player.streak, 0);
    // A miss costs no points, but it ends the streak and takes one hit back.
    EXPECT_EQ(player.hits, int(hits.size()) - 1);
  }
}

TEST(TwoVimmerMatch, TheHigherScoreWins) {
  TwoVimmerMatch match{Player(1), Player(2)};
  EXPECT_EQ(match.DecideWinner(), TwoVimmerOutcome::Draw);
  // Without points there is no sum to take a part of, so one half has to be the answer.
  EXPECT_EQ(match.Share(), 0.5f);
  match.second.AddNoteResult(1, Judgement::GOOD);
  EXPECT_EQ(match.DecideWinner(), TwoVimmerOutcome::SecondPlayerWin);
  EXPECT_EQ(match.Share(), 0);
}
