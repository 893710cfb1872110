#include "engine/driver/pace.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

using namespace engine;

namespace {

struct Played {
  double rate;     // frames a second
  double unheard;  // seconds of each frame in which the display keeps us waiting
};

// Ten seconds on a display that holds each picture until its next refresh, or takes them at any time. The
// card draws so long inside the call that shows the picture.
Played Play(double length, int told, double refresh, double drawing, double card = 0) {
  std::mt19937 dice(1);
  std::uniform_real_distribution<double> jitter(0, 0.0003);
  Pace pace;
  double now = 100, unheard = 0;
  int frames = 0;
  for (; now < 112; ++frames) {
    if (now < 102) frames = 0, unheard = 0;  // it has to get to know the display
    const double began = std::max(now, pace.NextBegin(length, told)) + jitter(dice);
    const double drawn = began + drawing + jitter(dice);
    now = refresh > 0 ? std::ceil((drawn + card) * refresh) / refresh + jitter(dice) : drawn;
    pace.Shown(began, drawn, now);
    unheard += now - drawn;
  }
  return {frames / 10., unheard / frames};
}

}  // namespace

TEST(Pace, WaitsBeforeAPictureIsDrawnNotAfterwards) {
  struct {
    const char* what;
    double length;
    int told;
    double refresh, drawing, rate;
  } cases[] = {
      {"a usual display", 1 / 60., 60, 60, 0.003, 60},
      {"which tells its rate cut off", 1 / 60., 59, 59.94, 0.003, 59.94},
      {"a fast one", 1 / 144., 144, 144, 0.003, 144},
      {"of which fewer pictures are wanted", 1 / 60., 144, 144, 0.003, 72},
      {"drawing takes nearly all the time", 1 / 60., 60, 60, 0.015, 60},
      {"one that tells a slower rate than it has", 1 / 60., 50, 60, 0.003, 60},
  };
  for (auto& c : cases) {
    const Played played = Play(c.length, c.told, c.refresh, c.drawing);
    EXPECT_GT(played.rate, c.rate * 0.98) << c.what;
    EXPECT_LT(played.unheard, 0.0015) << c.what;
  }
  for (double card : {0.004, 0.010, 0.012}) EXPECT_GT(Play(1 / 60., 60, 60, 0.003, card).rate, 58) << card;
  for (double card : {0.010, 0.020, 0.028}) EXPECT_GT(Play(1 / 30., 60, 60, 0.003, card).rate, 29) << card;
  EXPECT_NEAR(Play(1 / 120., 60, 0, 0.003).rate, 120, 3) << "nothing holds it but the wish";
  EXPECT_NEAR(Play(1 / 60., 0, 60, 0.003).rate, 60, 2) << "a display that tells nothing";
}
