#include "core/time/timeout_timer.h"

#include <gtest/gtest.h>

#include "core/time/game_time_manager.h"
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

TEST(TimeoutTimer, ComesEachFrameOnceOrAgainAndAgain) {
  struct Case {
    std::shared_ptr<TimeoutTimer> timer;
    int times;  // within ten frames of 0.1 s, when 0.35 s are waited for
  };
  const Case cases[] = {{std::make_shared<TimeoutTimer>(0.35f), 7},
                        {std::make_shared<OneShotTimeoutTimer>(0.35f), 1},
                        {std::make_shared<RepeatingTimeoutTimer>(0.35f), 2}};
  for (auto& [timer, times] : cases) {
    int told = 0;
    timer->AddListener([&] { ++told; });
    for (int i = 0; i < 10; ++i) timer->Tick(0.1f);
    EXPECT_EQ(told, times);
  }
  int again = 0;
  cases[1].timer->AddListener([&] { ++again; });
  cases[1].timer->Reset();
  cases[1].timer->Tick(9);
  EXPECT_EQ(again, 0) << "it has told everything";
}

TEST(TimeoutTimer, CanGoByTheClock) {
  World world;
  GameTimeManager::Instance().Initialize(DateTime(2027, 1, 1));
  WallClockTimeoutTimer timer(5);
  int told = 0;
  timer.AddListener([&] { ++told; });
  timer.Start();
  timer.Tick(9);  // frames say nothing about it
  EXPECT_EQ(told, 0);
  Time().missed += 6;
  timer.Tick(0);
  timer.Tick(0);
  EXPECT_EQ(told, 1);
}
