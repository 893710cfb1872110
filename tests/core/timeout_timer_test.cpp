#include "core/time/timeout_timer.h"

#include <gtest/gtest.h>

#include "engine/objects/world.h"

using namespace quorvel;

TEST(TimeoutTimer, TellsItsValueOnceAndOnlyWhileItRuns) {
  World world;
  Object& board = Object::Make("board");
  auto& timers = board.Add<TimerController>();
  auto invitation = std::make_shared<TimedValueEvent<std::string>>(0.5f, "Volta");
  std::string told;
  invitation->AddListener(board, [&](const std::string& from) {
    told += from;
    timers.RemoveTimer(invitation);
    timers.AddTimer(invitation);
  });
  timers.AddTimer(invitation);
  auto frames = [&](int count) {
    for (int i = 0; i < count; ++i) world.Frame(0.1f);
  };
  frames(9);
  invitation->Start();
  frames(4);
  invitation->Stop();
  frames(9);
  EXPECT_EQ(told, "");
  invitation->Start();
  frames(9);
  EXPECT_EQ(told, "Volta");
}
