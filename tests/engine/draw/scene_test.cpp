// What a scene looks like: small pictures are drawn and read back.
#include <gtest/gtest.h>

#include "engine/draw/area.h"
#include "engine/draw/camera.h"
#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/draw/renderer.h"
#include "engine/draw/screen.h"
#include "engine/draw/show.h"
#include "engine/draw/sprite.h"
#include "engine/objects/log.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

REGISTER(TestArea)

const Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};

TexturePtr Plain(int width, int height, std::array<std::uint8_t, 4> rgba = {255, 255, 255, 255}) {
  Bitmap pixels(width, height);
  for (std::size_t i = 0; i < pixels.pixels.size(); ++i) pixels.pixels[i] = rgba[i % 4];
  return std::make_shared<Texture>(std::move(pixels));
}

// 20 x 20 units of a world, seen in a picture of 200 x 200 pixels.
class SceneTest : public testing::Test {
 protected:
  SceneTest() {
    // Half the height in units: 20 units over 200 pixels make 10 pixels each, which At counts on.
    // Drawing goes to a texture because it can be read back.
    camera.size = 10;
    camera.target = Texture::Target(200, 200);
  }
  // The sprite comes back so that a test can change it before Draw. {} as a colour leaves the
  // picture as it is.
  Sprite& Put(Vec2 at, Vec2 size, const Color& color, Object* parent = nullptr) {
    Object& object = Object::Make("sprite", parent);
    object.position = at;
    auto& sprite = object.Add<Sprite>();
    sprite.picture = white;
    sprite.size = size;
    sprite.color = color;
    return sprite;
  }
  void Draw() {
    Photograph();
    shot = camera.target->Read();
  }
  // The colour at a place of the world: "r" is pure red, "rg" yellow, a capital is half as bright, "" black.
  std::string At(float x, float y) const {
    // Rows count from the top: (2.5, 0) is pixel (125, 100). x must stay below 10 and y above -10
    // to hit the picture.
    const std::uint8_t* pixel = shot.At(int((x + 10) * 10), int((10 - y) * 10));
    std::string seen;
    for (int part = 0; part < 3; ++part)
      if (pixel[part] > 200)
        seen += "rgb"[part];
      else if (pixel[part] > 80)
        seen += "RGB"[part];
    return seen;
  }

  World world;
  Camera& camera = Object::Make("camera").Add<Camera>();
  PicturePtr white = Picture::Of(Plain(4, 4));
  Bitmap shot;
};

}  // namespace

TEST_F(SceneTest, LaterObjectsCoverEarlierOnesUnlessTheOrderSaysOtherwise) {
  // The order of 1 lifts red above both. At 2.5 green and blue overlap, and blue was made later.
  Put({0, 0}, {4, 4}, red).order = 1;
  Put({1, 0}, {4, 4}, green);
  Put({2, 0}, {4, 4}, blue);
  Draw();
  EXPECT_EQ(At(0, 0), "r");
  EXPECT_EQ(At(2.5f, 0), "b");
  EXPECT_EQ(At(5, 5), "");
}

TEST_F(SceneTest, AMaskDecidesWhereOthersShowWhereverItStandsInTheTree) {
  Put({0, 0}, {10, 4}, red).mask = MaskMode::inside;
  Put({0, 6}, {10, 4}, green).mask = MaskMode::outside;
  Put({0, -6}, {10, 4}, blue);
  // Made last, yet it counts for the ones before it. It covers x from 0 to 5 and paints nothing
  // itself, or its white would show over blue at (2, -6).
  Put({2.5f, 0}, {5, 20}, {}).mask = MaskMode::write;
  Draw();
  EXPECT_EQ(At(-2, 0) + "|" + At(2, 0), "|r");
  EXPECT_EQ(At(-2, 6) + "|" + At(2, 6), "g|");
  EXPECT_EQ(At(-2, -6) + "|" + At(2, -6), "b|b");
}

TEST_F(SceneTest, AGroupFadesClipsAndLiftsAllBelowIt) {
  Object& parent = Object::Make("group");
  // The group shows x from 0 to 4 and y from -2 to 2, so red ends there though it reaches from -4
  // to 4. At (2, 0) half of it lies over green, whose order 4 is below the group's 5: both come
  // out half bright.
  parent.Add<TestArea>().area = {0, -2, 4, 4};
  auto& group = parent.Add<Group>();
  group.opacity = 0.5f;
  group.clips = true;
  group.order = 5;
  Put({0, 0}, {8, 8}, red, &parent);
  Put({2, 0}, {1, 1}, green).order = 4;
  Draw();
  EXPECT_EQ(At(1, 0), "R");
  EXPECT_EQ(At(2, 0), "RG");
  EXPECT_EQ(At(-1, 0) + At(1, 3), "");
}

TEST_F(SceneTest, GlowAddsLightAndHalfTransparentEdgesStayClean) {
  Put({0, 0}, {8, 8}, red);
  Put({0, 0}, {2, 2}, green).glow = true;
  auto& soft = Put({5, 5}, {2, 2}, {});
  // 255 * 128 / 255 = 128, which At writes as a capital B.
  soft.picture = Picture::Of(Plain(4, 4, {0, 0, 255, 128}));
  Draw();
  EXPECT_EQ(At(0, 0), "rg");
  EXPECT_EQ(At(5, 5), "B");
}

TEST_F(SceneTest, LettersAreWholeInAFontThatDrawsThemWrongly) {
  FontFiles files;
  files.files = {"CherryBomb-Regular.otf"};
  auto& label = Object::Make("label").Add<Label>();
  label.font = std::make_shared<Font>(files);
  label.size = 1000;
  auto draw = [&](const char* letter) {
    label.text = letter;
    Draw();
    // Rows above 130 count as upper, so a dot below the letter goes to the other sum; 30 pixels
    // are the leeway.
    int upper = 0, lower = 0;
    for (int y = 0; y < shot.height; ++y)
      for (int x = 0; x < shot.width; ++x) (y < 130 ? upper : lower) += shot.At(x, y)[0] > 128;
    return std::pair(upper, lower);
  };
  EXPECT_GT(draw("đ").first, draw("d").first) << "the bar cuts no hole into the stem";
  EXPECT_NEAR(draw("ậ").first, draw("â").first, 30) << "its dot is below";
  EXPECT_GT(draw("ậ").second, draw("â").second + 30);
}

TEST_F(SceneTest, ATextIsLaidOutAnewWhenItChangesOrItsLettersAreGone) {
  FontFiles files;
  files.files = {"CherryBomb-Regular.otf", "NotoSansCJK-Bold.ttc"};
  auto& label = Object::Make("label").Add<Label>();
  label.font = std::make_shared<Font>(files);
  label.size = 500;
  label.text = "A";
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"text", [&] { label.text = "B"; }},   {"size", [&] { label.size = 900; }},
      {"color", [&] { label.color = red; }}, {"scale", [&] { label.Owner().scale = {2, 2}; }},
      {"shown", [&] { label.shown = 0; }},   {"shown", [&] { label.shown = -1; }}};
  Draw();
  // Each change stays in place for the next, so a picture is compared with the one just before it.
  for (auto& [what, change] : changes) {
    const Bitmap before = shot;
    change();
    Draw();
    EXPECT_NE(shot.pixels, before.pixels) << what;
  }
  const Bitmap before = shot;
  auto& others = Object::Make("others").Add<Label>();  // more than there is room for
  others.font = label.font;
  others.size = 3200;
  // Builds the three bytes of the characters from U+4E00 on, 64 to each middle byte. At this size
  // they push the label's letters out of the font they share, and the label has to have its own
  // made again.
  for (int letter = 0; letter < 200; ++letter)
    others.text += {'\xe4', char(0xb8 + letter / 64), char(0x80 + letter % 64)};
  Draw();
  others.Owner().DestroyNow();
  Draw();
  EXPECT_EQ(shot.pixels, before.pixels);
}

TEST_F(SceneTest, PicturesReadBackAreTransparentWhereNothingWasDrawn) {
  camera.clear = {0, 0, 0, 0};
  Put({0, 5}, {4, 4}, red.WithAlpha(0.5f));
  Draw();
  // (100, 50) is the world's (0, 5). Red reads 255 and not 128: the colour is given back undimmed
  // and the half is in alpha alone.
  const std::uint8_t* half = shot.At(100, 50);  // the upper half: rows count from the top
  EXPECT_EQ(half[0], 255);
  EXPECT_NEAR(half[3], 128, 2);
  EXPECT_EQ(shot.At(100, 150)[3], 0);
}

TEST_F(SceneTest, EffectsWorkOnTheWholePictureOneAfterAnother) {
  auto only = [](const std::string& code) {
    return std::make_shared<Material>(std::make_shared<Shader>(code));
  };
  Put({5, 0}, {10, 20}, red);
  // The first swaps left and right, the second adds blue everywhere. A line above --- declares a
  // value with its default, which Set changes later without a new shader.
  camera.effects = {only("---\nc = Sample(vec2(1.0 - uv.x, uv.y));"),
                    only("float share = 1;\n---\nc.b += share;")};
  Draw();
  EXPECT_EQ(At(-5, 0) + "|" + At(5, 0), "rb|b");
  camera.effects[1]->Set("share", 0);
  Draw();
  EXPECT_EQ(At(-5, 0) + "|" + At(5, 0), "r|");
}

TEST_F(SceneTest, ADamagedShaderIsReportedOnceAndDrawsPlainly) {
  LogCapture log;
  auto& sprite = Put({0, 0}, {4, 4}, red);
  sprite.material = std::make_shared<Material>(std::make_shared<Shader>("---\nthis is no code"));
  Draw();
  Draw();
  EXPECT_EQ(At(0, 0), "r");
  EXPECT_EQ(log.lines.size(), 1u);
}

TEST_F(SceneTest, ATreeWithItsOwnCameraIsSeenByNoOther) {
  Object& canvas = Object::Make("canvas");
  canvas.position = {100, 100};
  canvas.Add<TestArea>().area = {0, 0, 200, 200};
  Put({50, 50}, {100, 100}, green, &canvas);
  Put({0, 5}, {20, 10}, red);
  auto& own = canvas.Add<Camera>();
  own.ownTree = true;
  // Drawn after the other camera and without clearing, so both trees are in one picture.
  own.clears = false;
  own.depth = 1;
  own.target = camera.target;
  Draw();
  EXPECT_EQ(At(-5, -5), "g");  // its area fills the picture
  EXPECT_EQ(At(5, 5), "r");
  own.SetOn(false);
  // Here green would cover (5, 5) if the other camera saw it; with its own camera off the tree is
  // not seen at all.
  canvas.position = {};  // before the other one
  Draw();
  EXPECT_EQ(At(-5, -5) + At(5, 5), "r");
}

TEST_F(SceneTest, NeighboursOfOneTextureShareACallAndWhatIsUnseenCostsNothing) {
  const PicturePtr picture = Picture::Of(Plain(2, 2)), other = Picture::Of(Plain(2, 2));
  for (int i = 0; i < 500; ++i) Put({float(i % 20) - 10, 0}, {1, 1}, red).picture = i < 250 ? picture : other;
  Put({100, 0}, {1, 1}, red);
  Put({0, 0}, {1, 1}, {1, 1, 1, 0});
  // Set to zero so that the counts are those of this draw. 250 neighbours share each texture,
  // which makes two calls; the far sprite and the one with alpha 0 add no quad.
  Renderer::The().drawn = {};
  Draw();
  EXPECT_EQ(Renderer::The().drawn.quads, 500);
  EXPECT_EQ(Renderer::The().drawn.calls, 2);
}

TEST_F(SceneTest, ATextureCanChangeInPartsBeforeAndAfterItIsDrawn) {
  auto texture = Plain(4, 4, {255, 0, 0, 255});
  auto& sprite = Put({0, 0}, {20, 20}, {});
  sprite.picture = Picture::Of(texture);
  Bitmap greenPart(2, 2), bluePart(2, 2);
  for (int i = 0; i < 4; ++i) greenPart.pixels[i * 4 + 1] = greenPart.pixels[i * 4 + 3] = 255;
  for (int i = 0; i < 4; ++i) bluePart.pixels[i * 4 + 2] = bluePart.pixels[i * 4 + 3] = 255;
  // Parts are placed from the upper left: (0, 0) is the corner seen at (-8, 8), and (2, 2) starts
  // the lower right quarter.
  texture->Update(0, 0, greenPart);
  Draw();
  EXPECT_EQ(At(-8, 8) + At(8, 8) + At(-8, -8), "grr");
  texture->Update(2, 2, bluePart);
  Draw();
  EXPECT_EQ(At(-8, 8) + At(8, -8), "gb");
  // 3 + 2 = 5 is more than the width of 4.
  EXPECT_THROW(texture->Update(3, 0, bluePart), std::out_of_range);
}
