/*
 * Runs lines of text as console commands and checks that they are split into words, with quoted
 * ones kept whole, and turned into the types which the command's function takes.
 */
#include "engine/driver/console.h"

#include <gmock/gmock.h>

#include "engine/objects/log.h"

using namespace engine;

TEST(Console, ReadsArgumentsAsTheCommandTakesThem) {
  std::string heard;
  Console::Add("give", "", [&](std::string what, int count, float weight) {
    heard = what + " " + std::to_string(count) + " " + std::to_string(int(weight * 10));
  });
  EXPECT_TRUE(Console::Run("give \"old coins\" -3 0.5"));
  EXPECT_EQ(heard, "old coins -3 5");

  LogCapture log;
  // One argument too few, a number with a letter behind it, a word for a number and an unknown
  // command: each has to fail with exactly one line in the log.
  for (auto* wrong : {"give coins 3", "give coins 3x 1", "give coins 3 one", "gvie a 1 1"}) {
    EXPECT_FALSE(Console::Run(wrong)) << wrong;
    EXPECT_EQ(log.lines.size(), 1u) << wrong;
    log.lines.clear();
  }
}

TEST(Console, QuotesHoldWordsTogether) {
  EXPECT_THAT(Words("  tap \"Play now\"\t\"\" x "), testing::ElementsAre("tap", "Play now", "", "x"));
}
