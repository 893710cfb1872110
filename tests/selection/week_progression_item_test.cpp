/*
 * Builds one week item in a scene written to disk and checks its signs, its size when chosen and
 * the road drawn from it. The scene's folder becomes an asset root and the controller exists
 * before the scene loads. SetInfo, SetWeekSelected and DrawLine then act on the same item in turn.
 */
#include "selection/weeks/week_progression_item.h"

#include "catalogue/level_controller.h"
#include "engine/objects/scene.h"
#include "ui/screen_test.h"

using namespace quorvel;

TEST_F(ScreenTest, RoadsLeadFromWeekToWeek) {
  const std::string week =
      R"("components": [{"type": "WeekProgressionItem", "container": "$", "border": "$/Border", "weekIcon": "$/Icon",
      "lockIcon": "$/Lock", "clearIcon": "$/Clear", "weekName": "$/Name", "points": ["$/Anchor", "$/Point"], "linePaths": ["$/Line", "$/Line"]}],
    "children": [{"name": "Border"}, {"name": "Anchor"}, {"name": "Icon", "components": [{"type": "RectTransform"}, {"type": "Image"}]},
      {"name": "Lock", "components": [{"type": "Image"}]}, {"name": "Clear", "components": [{"type": "Image"}]},
      {"name": "Name", "components": [{"type": "Label"}]}, {"name": "Point", "position": [0, 50]},
      {"name": "Line", "components": [{"type": "LinePath"}]}])";
  auto at = [&](std::string path) {
    std::string text = week;
    // Ends only because no path holds a '$' itself; "/A" turns "$/Border" into "/A/Border".
    for (auto place = text.find('$'); place != text.npos; place = text.find('$'))
      text.replace(place, 1, path);
    return text;
  };
  WriteFile(home / "scenes/Map.json", R"({"children": [{"name": "A", )" + at("/A") + "}]}");
  Assets::AddRoot(home);
  world.Kept().Add<LevelController>();
  Scenes::Load("Map");
  Frame();
  auto first = world.ActiveScene().Find("A")->Get<WeekProgressionItem>();
  auto opacity = [&](const char* icon) { return first->Owner().Find(icon)->Get<Image>()->color.a; };

  first->SetInfo({.week = 1, .weekId = "quay", .weekName = "Lantern Quay"}, true, true);
  EXPECT_EQ(opacity("Lock"), 0);
  EXPECT_EQ(opacity("Clear"), 1);
  first->SetWeekSelected(true);
  EXPECT_EQ(first->Owner().scale.x, 1.1f);

  auto line = first->Owner().Find("Line")->Get<LinePath>();
  // The middle height comes from Point, which stands at y 50: the road climbs from 0,0 to 50,
  // crosses to x 80 and drops to the target.
  first->DrawLine({80, 0}, 1, true);
  EXPECT_EQ(line->points, (std::vector<Vec2>{{0, 0}, {0, 50}, {80, 50}, {80, 0}}));
  first->DisableAllLine();
  EXPECT_TRUE(line->points.empty());
}
