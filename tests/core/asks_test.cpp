#include "core/asks.h"

#include <gtest/gtest.h>

using namespace quorvel;

constinit Asks<std::string()> beforeMain{"beforeMain"};  // compiles only as long as it is constant

TEST(Asks, TheLatestAnswerCountsForAsLongAsItIsHeld) {
  Asks<int(int)> twice{"twice"};
  engine::LogCapture log;
  EXPECT_EQ(twice(2), 0);
  EXPECT_EQ(twice(2), 0);
  EXPECT_EQ(log.lines.size(), 1u);  // says once that nobody answers
  auto usual = twice.Answer([](int number) { return 2 * number; });
  {
    auto other = twice.Answer([](int) { return 7; });
    EXPECT_EQ(twice(2), 7);
  }
  EXPECT_EQ(twice(2), 4);
  usual.reset();
  EXPECT_EQ(twice(2), 0);
}
