#include "selection/looks/custom_object_collection_manager_tool.h"

#include "engine/media/pictures.h"
#include "engine/objects/template.h"
#include "ui/screen_test.h"

using namespace quorvel;

TEST_F(ScreenTest, HealthBarsArePhotographedForTheirList) {
  Assets::AddRoot("build/content");
  Assets::AddRoot(home);
  WriteFile(home / "tool.json", R"({"extends": "ui/screen", "children": [
    {"name": "Hud"}, {"name": "Tool", "components": [{"type": "RectTransform"},
    {"type": "CustomObjectCollectionManagerTool", "hudContainer": "/Hud",
     "listHealthBars": "@healthbars/HealthBarResourceCollection"}]}]})");
  Object& scene = Templates::Instantiate("tool");
  scene.InChildren<CustomObjectCollectionManagerTool>()->MakeListHealthBarAvatar();
  Play(1);
  EXPECT_FALSE(scene.Find("Hud")->IsActive());
  Play(12);
  EXPECT_TRUE(scene.Find("Hud")->IsActive());
  const auto file = ReadFile(home / "healthbars/avatars/neon.png");
  ASSERT_TRUE(file);
  const Bitmap picture = DecodePicture(*file);
  EXPECT_EQ(picture.width, 900);
  EXPECT_EQ(picture.height, 340);
}
