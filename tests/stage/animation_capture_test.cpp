/*
 * Runs a world at 60 frames a second with an AnimationCapture on a red camera and counts the files
 * in AnimationFrames. The frames go through Input as well, since a key press ends the capture.
 */
#include "stage/animation_capture.h"

#include "core/new_player.h"
#include "engine/input/input.h"
#include "engine/media/pictures.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"

using namespace quorvel;

TEST_F(NewPlayer, WhatACameraSeesIsWrittenTenTimesASecond) {
  Input::The() = Input();
  World world;
  Camera& camera = Object::Make("camera").Add<Camera>();
  camera.clear = {1, 0, 0};
  Object::Make("tool").Add<AnimationCapture>([&](AnimationCapture& it) { it.captureCamera = camera; });
  auto play = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      Input::The().BeginFrame();
      world.Frame(1 / 60.f);
    }
  };
  auto written = [&] {
    const std::filesystem::directory_iterator files(home / "AnimationFrames");
    return std::distance(begin(files), end(files));
  };
  play(1);
  EXPECT_EQ(written(), 1) << "the first one comes at once";
  // Fifteen frames are now 0.25 seconds, with pictures due at 0, 0.1 and 0.2.
  play(14);
  EXPECT_EQ(written(), 3);
  const Bitmap first = DecodePicture(*ReadFile(home / "AnimationFrames/frame_0000.png"));
  EXPECT_EQ(first.At(5, 5)[0], 255);
  EXPECT_EQ(first.At(5, 5)[1], 0);

  Input::The().Feed({.kind = InputEvent::keyDown, .id = 'c'});
  // A third of a second would have brought about three more pictures.
  play(20);
  EXPECT_EQ(written(), 3) << "the key ends it";
}
