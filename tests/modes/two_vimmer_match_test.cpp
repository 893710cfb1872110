#include "modes/two_vimmer_match.h"

#include <gtest/gtest.h>

#include "core/values/game_config.h"

using namespace quorvel;

namespace {

NotePtr MakeNote(bool isPlayers, float length = 0) {
  auto note = std::make_shared<BoxBaseData>();
  note->mustHitSection = isPlayers;
  note->length = length;
  return note;
}

TwoVimmerPlayerStats Player(int number, float multiplier = 1) {
  return {number, 10, 10, nullptr, multiplier};
}

}  // namespace

// Six short notes against a long one of two units.
TEST(TwoVimmerMatch, WhoeverHasFewerNotesGetsMoreForEach) {
  Notes notes;
  for (int i = 0; i < 6; ++i) notes.push_back(MakeNote(true));
  notes.push_back(MakeNote(false, 0.4f));
  const TwoVimmerChartSplit split(notes, false, 6.25f), swapped(notes, true, 6.25f);
  EXPECT_EQ(split.firstUnits, 6);
  EXPECT_EQ(split.secondUnits, 2);
  EXPECT_FLOAT_EQ(split.firstMultiplier, 0.5f);
  EXPECT_FLOAT_EQ(split.secondMultiplier, 1.5f);
  EXPECT_EQ(swapped.firstUnits, 2);
  EXPECT_FLOAT_EQ(swapped.firstMultiplier, 1.5f);
}

TEST(TwoVimmerMatch, HitsCountAsTheirJudgementAndTheStreakSay) {
  struct Case {
    float multiplier;
    std::vector<Judgement> hits;
    int score;
  };
  using enum Judgement;
  for (auto& [multiplier, hits, score] :
       std::vector<Case>{{1, {PERFECT}, 4},
                         {1, {PERFECT, PERFECT, PERFECT, PERFECT, PERFECT, PERFECT}, 4 + 5 + 6 + 7 + 8 + 8},
                         {1, {BAD, COOL}, 2},
                         {1.5f, {GOOD, COOL}, 5},  // halves go to the even neighbour
                         {0.5f, {COOL}, 0}}) {
    TwoVimmerPlayerStats player = Player(1, multiplier);
    for (Judgement hit : hits) player.AddNoteResult(1, hit);
    EXPECT_EQ(player.score, score);
    player.RegisterMiss();
    EXPECT_EQ(player.score, score);
    EXPECT_EQ(player.streak, 0);
    EXPECT_EQ(player.hits, int(hits.size()) - 1);
  }
}

TEST(TwoVimmerMatch, TheHigherScoreWins) {
  TwoVimmerMatch match{Player(1), Player(2)};
  EXPECT_EQ(match.DecideWinner(), TwoVimmerOutcome::Draw);
  EXPECT_EQ(match.Share(), 0.5f);
  match.second.AddNoteResult(1, Judgement::GOOD);
  EXPECT_EQ(match.DecideWinner(), TwoVimmerOutcome::SecondPlayerWin);
  EXPECT_EQ(match.Share(), 0);
}
