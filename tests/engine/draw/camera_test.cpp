/*
 * Turns places of the world into pixels and back, with and without perspective, and fits the
 * screen into windows of many shapes. The camera belongs to a world made for each test, but the
 * Screen is one for the process. A test that changes it relies on the destructor to turn it
 * upright again at 1080 by 1920, the size the other numbers here assume.
 */
#include "engine/draw/camera.h"

#include <gtest/gtest.h>

#include "engine/draw/screen.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

void ExpectNear(Vec2 a, Vec2 b, float tolerance = 0.01f) {
  EXPECT_NEAR(a.x, b.x, tolerance);
  EXPECT_NEAR(a.y, b.y, tolerance);
}

class CameraTest : public testing::Test {
 protected:
  ~CameraTest() override {
    Screen::The().SetOrientation(Orientation::portrait);
    Screen::The().SetWindow({1080, 1920});
  }
  int resizes = 0;
  World world;
  Camera& camera = Object::Make("camera").Add<Camera>();
};

}  // namespace

TEST_F(CameraTest, ShowsAHundredPixelsForEachUnit) {
  // The camera's place falls on the middle, (540, 960). One unit right and one down is 100 pixels
  // each, and y grows upwards: (640, 860).
  camera.Owner().position = {2, 1};
  ExpectNear(camera.WorldToScreen({2, 1}), {540, 960});
  ExpectNear(camera.WorldToScreen({3, 0}), {640, 860});
  EXPECT_EQ(Camera::Main().Get(), &camera);
}

TEST_F(CameraTest, FindsThePlaceUnderAFingerHoweverItLooks) {
  struct {
    bool perspective;
    float rotation, pitch;
  } looks[] = {{false, 0, 0}, {false, 30, 0}, {true, 0, 0}, {true, 0, 40}, {true, -20, 25}};
  camera.Owner().position = {1, 6, -10};
  for (auto& look : looks) {
    camera.perspective = look.perspective;
    camera.Owner().rotation = look.rotation;
    camera.pitch = look.pitch;
    for (Vec2 finger : {Vec2(540, 960), Vec2(100, 300), Vec2(1000, 700)})
      ExpectNear(camera.WorldToScreen(camera.ScreenToWorld(finger)), finger, 0.2f);
  }
}

TEST_F(CameraTest, InPerspectiveFarThingsAreSmallerAndAPitchLooksDown) {
  camera.perspective = true;
  camera.Owner().position = {0, 0, -10};
  // The two points are 10 and 20 units away, so the farther one shows the same step at half the
  // width.
  float near = camera.WorldToScreen({1, 0, 0}).x - 540, far = camera.WorldToScreen({1, 0, 10}).x - 540;
  EXPECT_NEAR(near, 2 * far, 0.01f);
  camera.pitch = 10;
  EXPECT_GT(camera.WorldToScreen({0, 0, 0}).y, 960);
}

// A post on a road that leads away from the camera.
TEST_F(CameraTest, WhatStandsRisesFromThePlane) {
  camera.perspective = true;
  camera.pitch = -90;
  camera.Owner().position = {0, -10, -5};
  const Placement post{.x = 2, .y = 30, .z = 0};
  const Projection view = camera.View(), standing = view.StoodUp(post.Origin()).On(post);
  // A projection gives a z to divide by; the quotients are compared, since the same place can come
  // with another factor.
  const auto same = [](Vec3 a, Vec3 b) { ExpectNear({a.x / a.z, a.y / a.z}, {b.x / b.z, b.y / b.z}, 1e-4f); };
  same(standing({0, 0}), view({2, 30, 0}));
  same(standing({1, 3}), view({3, 30, -3}));
}

TEST_F(CameraTest, TheWindowOnlyScalesTheScreen) {
  // In these cases the long side stays between 16/9 and 2.4 times the short one's 1080. A window
  // of 3200 by 1000 is wider than that, so the screen gets 1080 * 2.4 = 2592 and fills 2400 pixels
  // of the window, with (3200 - 2400) / 2 = 400 left on either side.
  struct {
    Vec2 window;
    Orientation orientation;
    Vec2 size;
    Rect shown;
  } cases[] = {
      {{1080, 1920}, Orientation::portrait, {1080, 1920}, {0, 0, 1080, 1920}},
      {{1600, 960}, Orientation::portrait, {1080, 1920}, {530, 0, 540, 960}},
      {{1600, 800}, Orientation::landscape, {2160, 1080}, {0, 0, 1600, 800}},
      {{900, 2100}, Orientation::portrait, {1080, 2520}, {0, 0, 900, 2100}},
      {{540, 960}, Orientation::landscape, {1920, 1080}, {0, 328, 540, 304}},
      {{3200, 1000}, Orientation::landscape, {2592, 1080}, {400, 0, 2400, 1000}},
  };
  Screen& screen = Screen::The();
  screen.resized.Add(camera, [this] { ++resizes; });
  for (auto& c : cases) {
    screen.SetOrientation(c.orientation);
    screen.SetWindow(c.window);
    EXPECT_EQ(screen.Size(), c.size);
    Rect shown = screen.InWindow();
    ExpectNear({shown.x, shown.y}, {c.shown.x, c.shown.y});
    ExpectNear({shown.width, shown.height}, {c.shown.width, c.shown.height});
    // The window counts from its upper left corner, the screen from its lower left one.
    ExpectNear(screen.FromWindow({shown.x, c.window.y - shown.Top()}), {0, c.size.y});
  }
  EXPECT_EQ(resizes, 6);  // two when the scene turns, four for windows of another shape
}
