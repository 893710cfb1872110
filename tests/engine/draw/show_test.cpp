#include "engine/draw/show.h"

#include <gtest/gtest.h>

#include "engine/draw/camera.h"
#include "engine/draw/material.h"
#include "engine/draw/texture.h"
#include "engine/objects/world.h"

using namespace engine;

static MaterialPtr Shade(const char* code) {
  return std::make_shared<Material>(std::make_shared<Shader>(code));
}

TEST(Show, AnEffectFindsItsPictureAfterAnyNumberOfWindowSizes) {
  World world;
  Camera& camera = Object::Make("camera").Add<Camera>();
  camera.clear = {0, 1, 0, 1};
  const MaterialPtr keep = Shade("---\nc.r += 0.0;"), addRed = Shade("---\nc.r = c.g;");
  for (int width = 100; width < 107; ++width) {
    camera.effects = {keep};
    camera.target = Texture::Target(width, 50);
    Photograph(camera);
  }
  camera.effects = {keep, addRed};
  camera.target = Texture::Target(100, 50);
  const Bitmap seen = Photograph(camera);
  EXPECT_EQ(seen.At(5, 5)[0], 255);
  EXPECT_EQ(seen.At(5, 5)[1], 255);
}
