// Files that ask for more than any frame can hold: the game goes on, and the log names them once.
#include "engine/media/pictures.h"
#include "engine/motion/rig.h"
#include "engine/objects/log.h"
#include "engine/objects/template.h"
#include "motion_stage.h"

using namespace engine;

class ExcessTest : public MotionStage {};

TEST_F(ExcessTest, OfWhatRepeatsOnlySoMuchIsDoneInAFrame) {
  Write("quick.animator.json",
        R"({"clips": {"quick": {"length": 1e-30, "loop": true, "events": [[0, ""]]}}})");
  Write("usual.animator.json", R"({"clips": {"usual": {"length": 1, "loop": true, "events": [[0, ""]]}}})");
  struct Case {
    const char *name, *component, *says;
  } cases[] = {
      {"rate", R"("type": "Particles", "rate": 1e30)", "rate(Clone) repeats"},
      {"burst", R"("type": "Particles", "bursts": [[0, 2000000000]])", "burst(Clone) repeats"},
      {"round", R"("type": "Particles", "length": 1e-30)", "round(Clone) repeats"},
      {"clip", R"("type": "Animator", "controller": "@quick")", "quick repeats"},
      {"speed", R"("type": "Animator", "controller": "@usual", "speed": 1e30)", "usual repeats"},
      {"tween", R"("type": "TweenPlayer", "times": -1, "steps": [{"seconds": 2e-5}])", "a tween repeats"},
      {"calls", R"("type": "TweenPlayer", "ended": [{"on": "/", "do": "TweenPlayer.Play"},
                                                    {"on": "/", "do": "TweenPlayer.Play"}])",
       "leads back to itself"},
  };
  for (auto& c : cases) {
    Write(std::string(c.name) + ".json", R"({"components": [{)" + std::string(c.component) + "}]}");
    LogCapture log;
    Object& made = Templates::Instantiate(c.name);
    Frames(3);
    EXPECT_EQ(log.lines.size(), 1u) << c.name;
    EXPECT_TRUE(log.Has(c.says)) << c.name;
    made.DestroyNow();
  }
}

TEST_F(ExcessTest, ADrawingOfTooManyPartsIsLeftOut) {
  auto png = EncodePng(Bitmap(8, 8));
  Write("dot.png", {png.data(), png.size()});
  auto part = [](int number, const std::string& parent) {
    return R"({"rect": [0, 0, 1, 1], "offset": [0, 0], "name": ")" + std::to_string(number) +
           R"(", "parent": ")" + parent + "\"}";
  };
  std::string crowd = part(0, "root"), chain = crowd;
  for (int i = 1; i < 2000; ++i) crowd += ", " + part(i, "root");
  for (int i = 1; i < 900; ++i) chain = part(i, std::to_string(i - 1)) + ", " + chain;
  for (auto& [parts, says] : {std::pair(crowd, "more parts than anyone would draw"),
                              std::pair(chain, "hangs on itself, or on too many others")}) {
    Write("crowd.atlas.json", R"({"texture": "dot.png", "size": [8, 8], "parts": [)" + parts + "]}");
    LogCapture log;
    EXPECT_FALSE(Assets::Load<const Rig>("crowd"));
    EXPECT_TRUE(log.Has(says));
    Assets::Reset();
    Assets::AddRoot(home);
  }
}
