// A scene at rest is drawn without taking memory: no pauses, however long a song runs.
#include <gtest/gtest.h>

#include "counted_memory.h"
#include "engine/draw/camera.h"
#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/draw/show.h"
#include "engine/draw/sprite.h"
#include "engine/objects/world.h"

using namespace engine;

// Each of 50 things has a texture of its own, an order against that of its making, and a label
// with a colour change and a letter of another script; a half-transparent group and an effect are
// added.
TEST(Memory, ASceneAtRestTakesNone) {
  World world;
  auto& camera = Object::Make("camera").Add<Camera>();
  camera.effects = {std::make_shared<Material>(std::make_shared<Shader>("float a = 1;\n---\nc.r *= a;"))};
  FontFiles files;
  files.files = {"CherryBomb-Regular.otf", "NotoSansCJK-Bold.ttc"};
  auto font = std::make_shared<Font>(files);
  Object& group = Object::Make("group");
  group.Add<Group>().opacity = 0.5f;
  for (int i = 0; i < 50; ++i) {
    Object& object = Object::Make("thing", &group);
    auto& sprite = object.Add<Sprite>();
    sprite.picture = Picture::Of(std::make_shared<Texture>(Bitmap(8, 8)));
    sprite.order = -i;
    auto& label = object.Add<Label>();
    label.font = font;
    label.text = "Sing until the <color=#FFD040>lamps</color> burn: 灯";
    label.outline = 3;
  }
  // The first frames may take memory while stores fill up. Only the fourth is counted, with
  // nothing between the two readings but the drawing.
  for (int frame = 0; frame < 3; ++frame) DrawFrame();
  std::size_t before = allocations;
  DrawFrame();
  EXPECT_EQ(allocations - before, 0u);
}
