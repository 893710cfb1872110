#include <gtest/gtest.h>

#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/draw/show.h"
#include "engine/draw/sprite.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

const Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};

PicturePtr Plain(int width, int height, std::vector<std::uint8_t> rgba = {255, 255, 255, 255}) {
  Bitmap pixels(width, height);
  for (std::size_t i = 0; i < pixels.pixels.size(); ++i) pixels.pixels[i] = rgba[i % rgba.size()];
  return Picture::Of(std::make_shared<Texture>(std::move(pixels)));
}

// A scene of 20 x 20 units seen in a picture of 200 x 200 pixels.
class SceneTest : public testing::Test {
 protected:
  SceneTest() {
    camera.size = 10;
    camera.target = Texture::Target(200, 200);
  }
  Sprite& Put(Vec2 at, Vec2 size, const Color& color, Object* parent = nullptr) {
    Object& object = Object::Make("sprite", parent);
    object.position = at;
    auto& sprite = object.Add<Sprite>();
    sprite.picture = plain;
    sprite.size = size;
    sprite.color = color;
    return sprite;
  }
  std::string At(float x, float y) {  // the colour at a place of the world
    const std::uint8_t* p = shot.At(int((x + 10) * 10), int((10 - y) * 10));
    auto part = [](int value) { return value > 200 ? '#' : value > 80 ? '+' : '.'; };
    return {part(p[0]), part(p[1]), part(p[2])};
  }
  void Draw() {
    Photograph();
    shot = camera.target->Read();
  }

  World world;
  Camera& camera = Object::Make("camera").Add<Camera>();
  PicturePtr plain = Plain(4, 4);
  Bitmap shot;
};

}  // namespace

TEST_F(SceneTest, LaterObjectsCoverEarlierOnesUnlessTheOrderSaysOtherwise) {
  Put({0, 0}, {4, 4}, red).order = 1;
  Put({1, 0}, {4, 4}, green);
  Put({2, 0}, {4, 4}, blue);
  Draw();
  EXPECT_EQ(At(0, 0), "#..");
  EXPECT_EQ(At(2.5f, 0), "..#");
  EXPECT_EQ(At(5, 5), "...");
}
