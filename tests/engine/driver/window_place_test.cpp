/*
 * Checks where a window is put: inside a desktop together with its frame, and at a first start in
 * a size that suits the screen.
 */
#include "engine/driver/window_place.h"

#include <gtest/gtest.h>

using engine::Rect;
using engine::WindowPlace;

TEST(WindowPlace, LiesOnTheDesktopWithItsWholeFrame) {
  const Rect desktop{100, 30, 1000, 800};  // beside and below panels
  const WindowPlace::Frame frame{.left = 4, .top = 20, .right = 4, .bottom = 5};
  // The desktop reaches to 1100 across and 830 down. In the third case the window goes to 1100 - 4
  // - 400 = 696 and 830 - 5 - 300 = 525. In the last, 800 - 20 - 5 = 775 is half the wanted
  // height, so the width is halved too.
  const struct {
    Rect wanted, given;
  } cases[] = {{{300, 100, 400, 300}, {300, 100, 400, 300}},  // it lies there already
               {{100, 30, 400, 300}, {104, 50, 400, 300}},
               {{900, 700, 400, 300}, {696, 525, 400, 300}},
               {{0, 0, 900, 1550}, {104, 50, 450, 775}}};  // too high, and keeps its shape
  for (auto& [wanted, given] : cases) {
    Rect now = wanted;
    // Each result is put in again, so a window that crept by the size of its frame at every start
    // would be noticed.
    for (int start = 0; start < 3; ++start) {  // and stays there
      now = WindowPlace::Inside(desktop, frame, now);
      EXPECT_EQ(now.x, given.x);
      EXPECT_EQ(now.y, given.y);
      EXPECT_EQ(now.width, given.width);
      EXPECT_EQ(now.height, given.height);
    }
  }
}

TEST(WindowPlace, IsWideOnADesktopAndUprightOnAPhone) {
  const Rect desktop = WindowPlace::FirstOn({0, 0, 1920, 1080}),
             phone = WindowPlace::FirstOn({0, 0, 1080, 1920});
  // Four fifths of the screen each way, in the middle: 1920 * 0.8 = 1536, and (1920 - 1536) / 2 =
  // 192.
  EXPECT_EQ(desktop.width, 1536);
  EXPECT_EQ(desktop.height, 864);
  EXPECT_EQ(desktop.x, 192);
  EXPECT_LT(phone.width, phone.height);
}
