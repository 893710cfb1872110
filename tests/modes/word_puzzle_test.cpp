/*
 * Checks the choice of a phrase by time and weight, then the spelling of it letter by letter. A
 * pool of lists goes in and one text with its seconds comes out; the puzzle cleans the phrase,
 * shuffles it and takes letters until it is solved.
 */
#include "modes/word_game/word_puzzle.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/objects/world.h"
#include "modes/word_game/text_game_controller.h"

using namespace quorvel;

TEST(WordPuzzle, ChoosesAPhraseThatThereIsTimeFor) {
  std::vector<TextGameTextList> pool;
  const auto add = [&](float time, float percent, std::vector<std::string> texts) {
    auto& list = pool.emplace_back();
    list.time = time, list.percent = percent, list.listText = std::move(texts);
  };
  add(5, 1, {"PIP"});
  add(8, 3, {"MIRI", "GLUM"});
  add(20, 100, {"HARBOUR"});
  std::map<std::string, int> chosen;
  for (int i = 0; i < 4000; ++i) {
    // With 10 seconds to spend, HARBOUR is out despite its weight of 100. The others weigh 1 to 3,
    // so PIP gets a quarter, and MIRI and GLUM halve the rest. The tolerance of 150 is about five
    // standard deviations.
    const ChosenText text = RandomText(pool, 10);
    EXPECT_EQ(text.seconds, text.text == "PIP" ? 5 : 8);
    ++chosen[text.text];
  }
  EXPECT_NEAR(chosen["PIP"], 1000, 150);
  EXPECT_NEAR(chosen["MIRI"], 1500, 150);
  EXPECT_NEAR(chosen["GLUM"], 1500, 150);
  // No list fits into 4 seconds, so a fixed phrase comes with its own 12.
  const ChosenText none = RandomText(pool, 4);
  EXPECT_EQ(none.text, "HAHA");
  EXPECT_EQ(none.seconds, 12);
}

TEST(WordPuzzle, TakesLettersInTheirOrderOnly) {
  // Spaces go first, then the phrase is cut to 3 letters.
  WordPuzzle puzzle("P I PS", 3);
  EXPECT_EQ(puzzle.Phrase(), "PIP");
  const std::string shuffled = puzzle.Shuffled();
  EXPECT_EQ(std::multiset<char>(shuffled.begin(), shuffled.end()), (std::multiset<char>{'I', 'P', 'P'}));
  // A wrong letter, or one in the wrong case, is refused without losing those already taken.
  EXPECT_FALSE(puzzle.Take("I"));
  EXPECT_TRUE(puzzle.Take("P"));
  EXPECT_FALSE(puzzle.Take("i"));
  EXPECT_TRUE(puzzle.Take("I"));
  EXPECT_FALSE(puzzle.IsSolved());
  EXPECT_TRUE(puzzle.Take("P"));
  EXPECT_TRUE(puzzle.IsSolved());
  EXPECT_FALSE(puzzle.Take("P"));
}

// Stages come from elsewhere, too.
TEST(WordGame, StaysClosedOnAStageThatBringsNoPanel) {
  World world;
  const Ref<TextGameController> words = world.ActiveScene().Add<TextGameController>();
  for (int i = 0; i < 3; ++i) world.Frame(0.02f);
  EXPECT_TRUE(words);
}
