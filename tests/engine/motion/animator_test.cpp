#include "engine/motion/animator.h"

#include "engine/draw/sprite.h"
#include "engine/media/pictures.h"
#include "engine/objects/log.h"
#include "motion_stage.h"

using namespace engine;
using testing::ElementsAre;

namespace {

constexpr auto lamp = R"({
  "parameters": {"oil": 0, "lit": false, "Pace": 1},
  "clips": {
    "Swing": {"length": 1, "loop": true, "parts": {"": {"rotation": [[0, 0], [0.5, 10], [1, 0]]}},
              "events": [[0.25, "left"], [0.75, "right"]]},
    "Flare": {"length": 0.4,
              "parts": {"Flame": {"scale": [[0, 1], [0.4, 3]], "opacity": [[0, 0.2], [0.4, 1]],
                                  "active": [[0, false], [0.1, true]]}},
              "events": [[0, "whoosh"], [0.4, "done"]]},
    "Out":   {"length": 0.5}},
  "start": "Idle",
  "states": {
    "Idle":  {"clip": "Swing", "speedBy": "Pace"},
    "Flare": {"on": "Light", "next": "Idle"},
    "Out":   {"on": ["!lit", "oil < 0"], "blend": 0.2},
    "Spent": {}},
  "ways": [{"from": "Idle", "to": "Spent", "when": "oil > 2", "after": 2},
           {"from": "Out", "to": "Spent"}]
})";

// Has a picture, too, but of another kind.
struct Sounding : Component {
  std::shared_ptr<const StateMachine> picture;
  FIELDS(Sounding, Component, picture)
};
REGISTER(Sounding)

class AnimatorTest : public MotionStage {
 protected:
  AnimatorTest() { Write("lamp.animator.json", lamp); }
  Animator& Make() {
    auto& animator =
        box.Add<Animator>([](Animator& a) { a.controller = Assets::Load<const StateMachine>("lamp"); });
    animator.told.Add(box, [this](const std::string& event) { events.push_back(event); });
    return animator;
  }
  Object& flame = Object::Make("Flame", &box);
  Sprite& sprite = flame.Add<Sprite>();
  std::vector<std::string> events;
};

}  // namespace

TEST_F(AnimatorTest, ShowsItsFramesWhereAPictureIs) {
  std::ofstream(home / "spark.png") << EncodePng(Bitmap(2, 2));
  Write("spark.animator.json",
        R"({"clips": {"Fly": {"length": 1, "parts": {"": {"picture": ["@spark"]}}}}})");
  const auto& sounding = box.Add<Sounding>();
  const auto& shown = box.Add<Sprite>();
  box.Add<Animator>([](Animator& a) { a.controller = Assets::Load<const StateMachine>("spark"); });
  Frames(2);
  EXPECT_TRUE(shown.picture);
  EXPECT_FALSE(sounding.picture);
}

TEST_F(AnimatorTest, GoesTheWaysThatAreOpen) {
  Animator& animator = Make();
  struct Step {
    const char* name;
    std::function<void()> act;
    int frames;  // of a tenth of a second
    const char* state;
  } steps[] = {
      {"starts at its start", [] {}, 1, "Idle"},
      {"a trigger leads there from anywhere", [&] { animator.SetTrigger("Light"); }, 1, "Flare"},
      {"the clip is not over", [] {}, 2, "Flare"},
      {"the next state follows", [] {}, 2, "Idle"},
      {"a trigger is used up", [] {}, 9, "Idle"},
      {"a trigger taken back does nothing",
       [&] {
         animator.SetTrigger("Light");
         animator.ResetTrigger("Light");
       },
       1, "Idle"},
      {"a number may open a way, after two passes", [&] { animator.SetNumber("oil", 3); }, 1, "Idle"},
      {"and does", [] {}, 20, "Spent"},
      {"all conditions must hold",
       [&] {
         animator.SetNumber("oil", -1);
         animator.SetFlag("lit", true);
       },
       1, "Spent"},
      {"and then they do", [&] { animator.SetFlag("lit", false); }, 1, "Out"},
      {"played by name", [&] { animator.Play("Idle"); }, 0, "Idle"},
  };
  for (auto& step : steps) {
    step.act();
    Frames(step.frames);
    EXPECT_EQ(animator.State(), step.state) << step.name;
  }
}

TEST_F(AnimatorTest, TellsEachEventOnceWhateverTheFrames) {
  for (float seconds : {0.01f, 0.1f, 0.35f, 2.8f}) {
    events.clear();
    Animator& animator = Make();
    animator.SetTrigger("Light");  // 0.4 s of it, then 2.4 s of swinging
    Frames(int(std::lround(2.8f / seconds)), seconds);
    EXPECT_THAT(events, ElementsAre("whoosh", "done", "left", "right", "left", "right", "left")) << seconds;
    EXPECT_NEAR(animator.Progress(), 2.4f, 0.02f) << seconds;
    box.RemoveNow(animator);
  }
}

TEST_F(AnimatorTest, MovesItsPartsAndPutsThemBack) {
  Animator& animator = Make();
  Frames(5);
  EXPECT_NEAR(box.rotation, 10, 0.01f);
  animator.Play("Flare");
  EXPECT_EQ(box.rotation, 0) << "what the new state leaves alone is at rest";
  EXPECT_FALSE(flame.IsActive());
  EXPECT_NEAR(sprite.color.a, 0.2f, 1e-5);
  Frames(2);
  EXPECT_TRUE(flame.IsActive());
  EXPECT_NEAR(flame.scale.y, 2, 0.01f);
  Frames(3);
  EXPECT_EQ(flame.scale, Vec2(1, 1));
  flame.scale = {7, 7};
  Frames(1);
  EXPECT_EQ(flame.scale, Vec2(7, 7)) << "others may move what the state leaves alone";
}

TEST_F(AnimatorTest, ComesOverIntoAStateWithoutAJump) {
  Animator& animator = Make();
  Frames(5);
  animator.Play("Out");  // in 0.2 s
  EXPECT_NEAR(box.rotation, 10, 0.01f);
  Frames(1);
  EXPECT_NEAR(box.rotation, 5, 0.01f);
  Frames(1);
  EXPECT_EQ(box.rotation, 0);
}

TEST_F(AnimatorTest, KeepsItsSpeed) {
  Animator& animator = Make();
  animator.SetNumber("Pace", 2);
  EXPECT_NEAR(animator.Length(), 0.5f, 1e-5);
  Frames(1);
  EXPECT_NEAR(animator.Progress(), 0.2f, 1e-4);
  animator.PlayFrom("Idle", 0.25f);
  animator.speed = 0;
  Frames(3);
  EXPECT_NEAR(box.rotation, 5, 0.01f) << "it stands still at the place that was asked for";
  EXPECT_EQ(animator.FindClip("Flare")->length, 0.4f);
}

TEST_F(AnimatorTest, AListenerMayPlaySomethingElse) {
  Animator& animator = Make();
  animator.told.Add(box, [&](const std::string& event) {
    if (event == "left") animator.Play("Spent");
  });
  Frames(1, 5);
  EXPECT_EQ(animator.State(), "Spent");
  EXPECT_THAT(events, ElementsAre("left"));
}

TEST_F(AnimatorTest, MakesTheCallsOfItsClipsInTheirMoment) {
  Write("caller.animator.json", R"({"clips": {"Show": {"length": 1, "events": [
      [0.3, {"on": "/Flame", "do": "Object.SetActive", "with": false}],
      [0.5, {"on": "/Flme", "do": "Object.SetActive", "with": true}],
      [0.6, {"on": "/", "do": "Animator.Play", "with": "Show"}]]}}})");
  LogCapture log;
  for (int copies = 0; copies < 2; ++copies)
    box.Add<Animator>([](Animator& a) { a.controller = Assets::Load<const StateMachine>("caller"); });
  EXPECT_THAT(log.lines,
              ElementsAre("caller: /: clips.Show.events[1]: nothing called Flme in /; did you mean Flame?"))
      << "once for all who play it";
  Frames(2);
  EXPECT_TRUE(flame.IsActive());
  Frames(2);
  EXPECT_FALSE(flame.IsActive());
  flame.SetActive(true);
  Frames(3);
  EXPECT_TRUE(flame.IsActive());
  Frames(4);
  EXPECT_FALSE(flame.IsActive()) << "it has called for itself to begin anew";
}

TEST_F(AnimatorTest, NamesWhatIsWrongAndGoesOn) {
  struct Case {
    const char* file;
    const char* says;
  } cases[] = {
      {R"({"states": {"A": {"clip": "B"}}})", "no clip \"B\""},
      {R"({"states": {"A": {"next": "B"}}})", "no state B"},
      {R"({"clips": {"A": {"length": 1, "parts": {"": {"scale": [[1, 0], [0, 1]]}}}}})", "scale must follow"},
      {R"({"clips": {"A": {"length": 1, "parts": {"Hat": {"scale": [[1, 0]]}}}}})",
       "find no scale at \"Hat\""},
      {R"({"states": )", "parse error"},
      {"{}", "no states"},
  };
  int number = 0;
  for (auto& c : cases) {
    LogCapture log;
    std::string name = "wrong" + std::to_string(++number);
    Write(name + ".animator.json", c.file);
    Animator& animator =
        box.Add<Animator>([&](Animator& a) { a.controller = Assets::Load<const StateMachine>(name); });
    animator.SetTrigger("Anything");
    Frames(2);
    EXPECT_TRUE(log.Has(c.says)) << c.says << ": " << testing::PrintToString(log.lines);
    EXPECT_EQ(log.lines.size(), 1u) << c.says;
  }
}
