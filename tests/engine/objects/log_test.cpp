#include "engine/objects/log.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Log, HandsNoCommandsOfStrangersToATerminal) {
  LogCapture log;
  Log("red \x1b[31m, clear \xc2\x9b"
      "2J, bell \a, back \r\x7f");
  Log("caf\u00e9 \u00a0\u706f\n\tbelow");
  EXPECT_EQ(log.lines[0], "red ?[31m, clear ?2J, bell ?, back ??");
  EXPECT_EQ(log.lines[1], "caf\u00e9 \u00a0\u706f\n\tbelow");
}
