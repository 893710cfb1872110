/*
 * Draws small scenes with a camera and judges them by the pixels of the photograph, by how many
 * quads the renderer counted, or by whether a script's shot command succeeds. The world or the
 * engine is made first, and the objects after it.
 */
#include "engine/draw/show.h"

#include <gtest/gtest.h>

#include "engine/draw/camera.h"
#include "engine/draw/material.h"
#include "engine/draw/renderer.h"
#include "engine/draw/sprite.h"
#include "engine/draw/texture.h"
#include "engine/driver/engine.h"
#include "engine/driver/script.h"
#include "engine/objects/world.h"
#include "scratch_folder.h"

using namespace engine;

static MaterialPtr Shade(const char* code) {
  return std::make_shared<Material>(std::make_shared<Shader>(code));
}

TEST(Show, AnEffectFindsItsPictureAfterAnyNumberOfWindowSizes) {
  World world;
  Camera& camera = Object::Make("camera").Add<Camera>();
  camera.clear = {0, 1, 0, 1};
  // The first effect leaves the picture as it is, the second copies green into red. On a ground of
  // pure green, red 255 shows that the second ran, and that it read the picture before it.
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

TEST(Show, AWorldThatStandsStillIsDrawnOnceAndFollowsWhateverMovesInIt) {
  World world;
  Object::Make("camera").Add<Camera>().clear = {0, 0, 1, 1};
  Sprite& sprite = Object::Make("lamp").Add<Sprite>();
  const TexturePtr white = Texture::Target(4, 4);
  Renderer::The().Clear(*white, {1, 1, 1, 1});
  sprite.picture = Picture::Of(white);
  sprite.size = {2, 2};
  sprite.color = {1, 0, 0, 1};
  // The count is set back after the world's frame, so it holds just what the photograph drew. "0
  // red" then means that the lamp is seen though no quad was drawn for it.
  auto drawn = [&] {
    world.Frame(0.1f);
    Renderer::The().drawn = {};
    const Bitmap seen = Photograph();
    const int red = seen.At(seen.width / 2, seen.height / 2)[0];
    return std::to_string(Renderer::The().drawn.quads) + (red > 200 ? " red" : " dark");
  };
  EXPECT_EQ(drawn(), "1 red");
  world.clock.scale = 0;
  drawn();  // it looks as before, so far as anybody knows
  drawn();
  EXPECT_EQ(drawn(), "0 red");
  // The clock still stands, so the new colour alone has to bring about a new drawing.
  sprite.color = {0, 0, 0, 1};
  EXPECT_EQ(drawn(), "1 dark");
  world.clock.scale = 1;
  sprite.color = {1, 0, 0, 1};
  EXPECT_EQ(drawn(), "1 red");
}

TEST(Show, APictureOfNothingIsAFaultOfItsScript) {
  ScratchFolder data;
  Engine engine{{.headless = true, .data = data, .seed = 1}};
  Object::Make("camera").Add<Camera>().clear = {0, 0, 1, 1};
  Sprite& sprite = Object::Make("lamp").Add<Sprite>();
  const TexturePtr white = Texture::Target(4, 4);
  Renderer::The().Clear(*white, {1, 1, 1, 1});
  sprite.picture = Picture::Of(white);
  sprite.size = {6, 6};
  const std::string shot = "shot " + (data / "a.png").string();
  EXPECT_TRUE(Script::Play("seen", shot));
  EXPECT_FALSE(Script::Play("lost", "shot nowhere/picture.png"));
  // Without its one sprite the camera has nothing but its clear colour to show, and the command
  // must fail. The file that is looked for below comes from the first shot.
  sprite.Owner().SetActive(false);
  EXPECT_FALSE(Script::Play("unseen", shot));
  EXPECT_TRUE(std::filesystem::exists(data / "a.png"));
}
