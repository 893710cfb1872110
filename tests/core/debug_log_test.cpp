#include "core/debug_log.h"

#include <gmock/gmock.h>

#include "core/values/player_data.h"

using namespace quorvel;

TEST(DebugLog, WritesOnlyWhileTheSwitchIsOn) {
  LogCapture log;
  DebugLog::LogError("unseen");
  PlayerData::IsDebugMode = true;
  DebugLog::Log("coins ", 12, ' ', 0.5);
  DebugLog::Log();
  PlayerData::IsDebugMode = false;
  EXPECT_THAT(log.lines, testing::ElementsAre("[DEBUG] coins 12 0.5", "[DEBUG] "));
}
