#include "engine/motion/figure.h"

#include "engine/assets/prepare.h"
#include "engine/draw/atlas.h"
#include "engine/draw/scene_painter.h"
#include "engine/media/pictures.h"
#include "engine/motion/animator.h"
#include "engine/motion/late_figure.h"
#include "engine/objects/log.h"
#include "engine/objects/random.h"
#include "motion_stage.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Writes down where each part is drawn: the middle of its picture, in units of the drawing.
class Witness : public ScenePainter {
 public:
  explicit Witness(Vec2 eye) : ScenePainter(Renderer::The()) { eye_ = eye; }
  void Tiles(const Texture*, const Placement& at, const Rect&, std::span<const Tile> tiles,
             const Color& color) override {
    for (auto& tile : tiles)
      parts.push_back(
          {int(std::lround(tile.uv.x * 8)), at(tile.area.Center()) * (1 / Pixel()), color.a, color.r});
  }

  struct Seen {
    int column;  // of the texture, which tells the parts apart
    Vec2 at;
    float opacity, red;
  };
  std::vector<Seen> parts;
  std::vector<int> Columns() const {
    std::vector<int> columns;
    for (auto& part : parts) columns.push_back(part.column);
    return columns;
  }
  Vec2 At(int column) const {  // whole units
    for (auto& part : parts)
      if (part.column == column) return {std::round(part.at.x), std::round(part.at.y)};
    return {-999, -999};
  }
};

// A drawing of 100 x 200: a body of 20 x 20 around (50, 150), an arm above it that hangs on it, two faces.
constexpr auto puppet = R"({
  "texture": "puppet.png", "scale": 2, "size": [100, 200], "foot": [50, 190],
  "parts": [
    {"name": "arm", "rect": [0, 0, 40, 40], "offset": [80, 160], "parent": "body", "pivot": [50, 110]},
    {"name": "body.ink", "rect": [40, 0, 40, 40], "offset": [80, 280]},
    {"name": "body", "rect": [80, 0, 40, 40], "offset": [80, 280], "parent": "root", "pivot": [50, 160]},
    {"name": "face.calm", "rect": [120, 0, 40, 40], "offset": [80, 280], "parent": "body", "pivot": [50, 150], "slot": "face"},
    {"name": "face.glad", "rect": [160, 0, 40, 40], "offset": [80, 280], "parent": "body", "pivot": [50, 150], "slot": "face"},
    {"name": "icon", "rect": [200, 0, 40, 40], "offset": [0, 0], "parent": "none", "pivot": [0, 0]},
    {"name": "hill", "rect": [240, 0, 40, 40], "offset": [80, 180], "parent": "root", "pivot": [50, 100], "depth": 0.25}],
  "poses": {
    "fallen": {"body": {"r": 90, "x": 5, "y": -10}, "face": "face.glad"},
    "faint": {"body": {"a": 0.5}},
    "raised": {"arm": {"y": -20}}},
  "clips": {
    "Idle": {"length": 1, "loop": true, "keys": [[0, "rest"]]},
    "Wave": {"length": 0.4, "next": "Idle", "keys": [[0, "rest", "linear"], [0.4, "raised"]],
             "events": [[0.1, "up"], [0.4, "there"]]}}
})";

class FigureTest : public MotionStage {
 protected:
  FigureTest() {
    Write("puppet.atlas.json", puppet);
    auto png = EncodePng(Bitmap(320, 40));
    Write("puppet.png", {reinterpret_cast<const char*>(png.data()), png.size()});
  }
  Figure& Make(std::function<void(Figure&)> setUp = {}) {
    return Object::Make("puppet").Add<Figure>([&](Figure& f) {
      f.rig = Assets::Load<const Rig>("puppet");
      if (setUp) setUp(f);
    });
  }
  static Witness Look(Figure& figure, Vec2 eye = {0, 0.9f}) {  // the middle of the drawing
    Witness witness(eye);
    static_cast<Visual&>(figure).Draw(witness);
    return witness;
  }
  enum { arm, ink, body, calm, glad, icon, hill };  // columns
};

}  // namespace

TEST_F(FigureTest, ALargePartMayLieInPiecesOnTheAtlas) {
  Write("wide.atlas.json", R"({"texture": "puppet.png", "scale": 2, "size": [100, 100], "parts": [
    {"name": "hill", "parent": "root", "pieces": [
      {"rect": [0, 0, 40, 40], "offset": [20, 100]},
      {"rect": [50, 0, 10, 20], "scale": 0.5, "offset": [60, 100]}]}]})");
  auto rig = Assets::Load<const Rig>("wide");
  ASSERT_EQ(rig->layers.size(), 1u);
  const std::vector<Tile>& tiles = rig->layers[0].tiles;
  ASSERT_EQ(tiles.size(), 2u);
  const Rect &left = tiles[0].area, &right = tiles[1].area;
  EXPECT_EQ(left.Right(), right.x);
  EXPECT_EQ(left.Top(), right.Top());
  EXPECT_EQ(Vec2(right.width, right.height), Vec2(10, 20));
  EXPECT_EQ(rig->bones[0].tip, Vec2(-25, 40)) << "the middle of both";
}

TEST_F(FigureTest, SceneryGoesOnAsInAMirrorAndMovesAlike) {
  Write("street.atlas.json",
        R"({"texture": "puppet.png", "scale": 2, "size": [120, 100], "foot": [0, 100], "parts": [
    {"name": "lamp", "rect": [0, 0, 40, 40], "offset": [4, 100], "parent": "root", "mirror": [0, 120]}],
    "poses": {"aside": {"lamp": {"x": 5}}}})");
  Figure& figure = Make([](Figure& f) { f.rig = Assets::Load<const Rig>("street"); });
  auto places = [&] {
    std::vector<float> all;
    for (auto& part : Look(figure).parts) all.push_back(std::round(part.at.x));
    return all;
  };
  EXPECT_THAT(places(), ElementsAre(12, -12)) << "the right mirror shows it where nobody looks";
  figure.Blend("aside", 1);
  Frames(1);
  EXPECT_THAT(places(), ElementsAre(17, -17));
}

TEST_F(FigureTest, AColourSparesTheLampsOfADrawingAndItsLight) {
  Write("quay.atlas.json",
        R"({"texture": "puppet.png", "scale": 2, "size": [120, 100], "foot": [0, 100], "parts": [
    {"name": "house", "rect": [0, 0, 40, 40], "offset": [4, 100], "parent": "root"},
    {"name": "window", "rect": [40, 0, 40, 40], "offset": [4, 100], "parent": "root"},
    {"name": "beam", "rect": [80, 0, 40, 40], "offset": [4, 100], "parent": "root", "glow": true}],
    "poses": {"unlit1": {"window": {"a": 0}}}})");
  Figure& figure = Make([](Figure& f) { f.rig = Assets::Load<const Rig>("quay"); });
  figure.color = {0.5f, 1, 1};
  std::vector<float> red;
  for (auto& part : Look(figure).parts) red.push_back(part.red);
  EXPECT_THAT(red, ElementsAre(0.5f, 1, 1));
}

TEST_F(FigureTest, APoseSquashesAllPartsTowardsTheFoot) {
  Write("lamp.atlas.json",
        R"({"texture": "puppet.png", "scale": 2, "size": [120, 100], "foot": [0, 100], "parts": [
    {"name": "lamp", "rect": [0, 0, 40, 40], "offset": [4, 100], "parent": "root"}],
    "poses": {"low": {"figure": {"x": 5, "sy": 0.5}}}})");
  Figure& figure = Make([](Figure& f) { f.rig = Assets::Load<const Rig>("lamp"); });
  auto place = [&] {
    Vec2 at = Look(figure).parts[0].at;
    return Vec2(std::round(at.x), std::round(at.y));
  };
  EXPECT_EQ(place(), Vec2(12, 40));
  figure.Blend("low", 1);
  Frames(1);
  EXPECT_EQ(place(), Vec2(17, 20));
}

TEST_F(FigureTest, StandsOnItsFootWithItsContourBehind) {
  Witness seen = Look(Make());
  EXPECT_THAT(seen.Columns(), ElementsAre(ink, arm, body, calm, hill));
  EXPECT_EQ(seen.At(body), Vec2(0, 40));
  EXPECT_EQ(seen.At(arm), Vec2(0, 100));
}

TEST_F(FigureTest, PosesTurnPartsWithAllThatHangsOnThem) {
  Figure& figure = Make();
  figure.Blend("fallen", 1);
  Frames(1);
  Witness seen = Look(figure);
  EXPECT_THAT(seen.Columns(), ElementsAre(ink, arm, body, glad, hill));
  // Clockwise by a quarter around (0, 30), which moved to (5, 40).
  EXPECT_EQ(seen.At(body), Vec2(15, 40));
  EXPECT_EQ(seen.At(ink), Vec2(15, 40));
  EXPECT_EQ(seen.At(arm), Vec2(75, 40));

  figure.Blend("fallen", 0);
  figure.Blend("faint", 1);
  Frames(1);
  EXPECT_NEAR(Look(figure).parts.front().opacity, 0.5f, 1e-5);
}

TEST_F(FigureTest, PlaysOnAndTellsEachEventOnceWhateverTheFrames) {
  for (float seconds : {0.05f, 0.1f, 0.8f}) {
    std::vector<std::string> events;
    Figure& figure = Make();
    figure.told.Add(figure, [&](const std::string& event) { events.push_back(event); });
    figure.Play("Wave");
    Frames(int(std::lround(0.8f / seconds)), seconds);
    EXPECT_THAT(events, ElementsAre("up", "there")) << seconds;
    EXPECT_EQ(figure.Playing()->name, "Idle") << seconds;
  }
}

TEST_F(FigureTest, AnAnimatorPlaysItsClipsWithoutAFileOfItsOwn) {
  Figure& figure = Make();
  Animator& animator = figure.Owner().Add<Animator>();
  EXPECT_EQ(animator.State(), "Idle");
  EXPECT_TRUE(animator.HasParameter("Wave"));
  EXPECT_FALSE(animator.HasParameter("Sing7"));
  animator.SetTrigger("Wave");
  animator.SetNumber("WaveSpeed", 0.5f);
  Frames(4);
  EXPECT_EQ(animator.State(), "Wave");
  EXPECT_EQ(Look(figure).At(arm).y, 110) << "half way up after half the time";
  Frames(5);
  EXPECT_EQ(animator.State(), "Idle");
  EXPECT_EQ(Assets::Load<const AnimationClip>("puppet/Wave")->length, 0.4f);
}

TEST_F(FigureTest, BlinksNowAndThenAndTheSameInEveryRun) {
  std::string text = puppet;
  text.insert(text.find("\"poses\""),
              R"("blink": {"slot": "face", "with": "face.glad", "every": [2, 4], "for": 0.2}, )");
  Write("blinking.atlas.json", text);
  auto frames = [&] {
    Dice().Seed(7);
    Figure& figure = Make([](Figure& f) { f.rig = Assets::Load<const Rig>("blinking"); });
    std::vector<int> shut;
    for (int i = 0; i < 300; ++i) {
      Frames(1);
      if (Look(figure).At(glad) == Vec2(0, 40)) shut.push_back(i);
    }
    figure.Owner().DestroyNow();
    return shut;
  };
  auto shut = frames();
  EXPECT_GE(shut.size(), 12u);  // in 30 s
  EXPECT_LE(shut.size(), 42u);
  EXPECT_EQ(frames(), shut);
}

TEST_F(FigureTest, FarLayersFollowTheCamera) {
  Figure& figure = Make();
  EXPECT_EQ(Look(figure, {0, 0.9f}).At(hill), Vec2(0, 90));
  Witness seen = Look(figure, {1, 0.9f});
  EXPECT_EQ(seen.At(hill).x, 75);
  EXPECT_EQ(seen.At(body), Vec2(0, 40));
}

TEST_F(FigureTest, ADamagedFileIsNamedAndTheGameGoesOn) {
  struct Case {
    const char *from, *to, *says;
  } cases[] = {
      {"\"parent\": \"root\"", "\"parent\": \"arm\"", "hangs on itself"},
      {"\"face.glad\"}", "\"face.sad\"}", "no part face.sad"},
      {"\"raised\"]]", "\"lifted\"]]", "no pose \"lifted\""},
      {"[[0, \"rest\", \"linear\"], [0.4", "[[2, \"rest\", \"linear\"], [0.4", "follow each other"},
  };
  int number = 0;
  for (auto& c : cases) {
    LogCapture log;
    std::string text = puppet, name = "damaged" + std::to_string(++number);
    text.replace(text.find(c.from), std::string_view(c.from).size(), c.to);
    Write(name + ".atlas.json", text);
    Figure& figure = Make([&](Figure& f) { f.rig = Assets::Load<const Rig>(name); });
    Frames(1);
    EXPECT_TRUE(Look(figure).parts.empty()) << c.says;
    EXPECT_TRUE(log.Has(c.says)) << c.says << ": " << testing::PrintToString(log.lines);
  }
}

TEST_F(FigureTest, ALateDrawingIsThereForAsLongAsSomebodySeesIt) {
  Object& window = Object::Make("window");
  window.Add<LateFigure>([](LateFigure& late) { late.drawing = "puppet"; });
  auto isThere = [] { return Assets::IsLoaded("puppet", typeid(Atlas)); };
  EXPECT_FALSE(isThere()) << "its screen has not waited";
  for (; !window.Get<Figure>()->rig; Frames(1)) HeavyAsset::FinishSome();
  Frames(2);
  EXPECT_EQ(Look(*window.Get<Figure>()).parts.front().opacity, 1);
  window.Destroy();
  Frames(2);
  EXPECT_FALSE(isThere());
}
