/*
 * Builds an object from a written template whose TweenPlayer scales, fades and turns it, and
 * follows the values through two appearances. Hiding the object has to restore its start values,
 * because the second round expects the same numbers as the first.
 */
#include "engine/motion/tween_player.h"

#include "engine/draw/sprite.h"
#include "engine/objects/template.h"
#include "motion_stage.h"

using namespace engine;

class TweenPlayerTest : public MotionStage {};

TEST_F(TweenPlayerTest, PlaysWhatATemplateSaysEachTimeItAppears) {
  Write("star.json", R"({"name": "Star", "scale": [2, 2],
    "components": [{"type": "TweenPlayer", "times": -1, "returns": true, "steps": [
      {"what": "scale", "to": [4, 4], "seconds": 0.4, "ease": "linear"},
      {"what": "fade", "amount": 0, "seconds": 0.4, "ease": "linear", "together": true, "part": "/Shine"},
      {"what": "turnBy", "amount": 90, "seconds": 0.2}]}],
    "children": [{"name": "Shine", "components": [{"type": "Sprite"}]}]})");
  Object& star = Templates::Instantiate("star");
  auto shine = star.Find("Shine")->Get<Sprite>();
  for (int times : {1, 2}) {
    // 0.2 s is half of the first step: scale 2 to 4 stands at 3, while the fade beside it stands
    // at 0.5.
    Frames(2);
    EXPECT_NEAR(star.scale.x, 3, 1e-3) << times;
    EXPECT_NEAR(shine->color.a, 0.5f, 1e-3) << times;
    Frames(4);
    EXPECT_NEAR(star.rotation, 90, 0.1f) << times;
    // A pass lasts 0.6 s. After 1.4 s one way there and one back are over, and the third pass is
    // 0.2 s old.
    Frames(8);
    EXPECT_NEAR(star.scale.x, 3, 1e-3) << "there and back, and there again";
    star.SetActive(false);
    EXPECT_EQ(star.scale, Vec2(2, 2));
    EXPECT_EQ(star.rotation, 0);
    star.SetActive(true);
  }
}
