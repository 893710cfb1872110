// Animations that other programs have written as texture atlases.
#include "stage/main_animation.h"

#include <gtest/gtest.h>

#include "engine/assets/assets.h"
#include "engine/draw/camera.h"
#include "engine/draw/show.h"
#include "engine/motion/figure.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"
#include "scratch_folder.h"

using namespace quorvel;
using Animate::MainAnimation;

namespace {

// Builds an animation from JSON text and a painted atlas, photographs it with a tiny camera and
// reads the picture back as letters. A test joins Sprite and Layer into a timeline, hands it to
// Play, steps it with UpdateTimeline and compares what See returns.
class Timelines : public testing::Test {
 protected:
  Timelines() {
    // The asset roots are shared by the whole program, so they are cleared before the two are
    // added and again in the destructor. Otherwise roots of one test would still be searched in
    // the next.
    Assets::Reset();
    Assets::AddRoot("assets");
    Assets::AddRoot("build/content");
    camera.target = Texture::Target(16, 16);
    // At this size one pixel of the atlas falls on one pixel of the target, so a sprite 4 pixels
    // wide gives four letters in See.
    camera.size = 0.08f;
  }
  ~Timelines() override { Assets::Reset(); }

  static TextPtr Text(const std::string& text) {
    auto asset = std::make_shared<TextAsset>();
    asset->text = text;
    return asset;
  }
  // Two sprites of 4 x 2 pixels: left half red, right half green. The second one lies on its right side.
  MainAnimation& Play(const std::string& timeline, const std::string& symbols = "") {
    // "flag" fills columns 0 to 3 of rows 0 and 1, "turned" fills columns 4 and 5 of rows 0 to 3.
    // The rest stays transparent.
    Bitmap atlas(6, 4);
    auto paint = [&](int x, int y, int part) {
      atlas.At(x, y)[part] = 255;
      atlas.At(x, y)[3] = 255;
    };
    for (int along = 0; along < 4; ++along)
      for (int across = 0; across < 2; ++across) {
        // The comparison serves as the index of the colour channel: false is 0, red, for the first
        // two pixels, and true is 1, green, for the last two.
        paint(along, across, along >= 2);
        // Here the length of the sprite runs down the rows, red above green. Only a player that
        // turns it back shows it like "flag".
        paint(4 + across, along, along >= 2);
      }
    MainAnimation& made = Object::Make("animation").Add<MainAnimation>();
    made.animationJson = Text(R"({"AN": {"TL": {"L": [)" + timeline + R"(]}}, "SD": {"S": [)" + symbols +
                              R"(]}, "MD": {"FRT": 24}})");
    // Width and height are those of the place in the atlas, so the turned sprite is listed as 2 x
    // 4 although it is shown as 4 x 2.
    made.spritemapJson = Text(R"({"ATLAS": {"SPRITES": [
        {"SPRITE": {"name": "flag", "x": 0, "y": 0, "w": 4, "h": 2, "rotated": false}},
        {"SPRITE": {"name": "turned", "x": 4, "y": 0, "w": 2, "h": 4, "rotated": true}}]}})");
    made.spritemap = Picture::Of(std::make_shared<Texture>(atlas));
    // Init comes after the three assets are set, since it reads them. A test that replaces the
    // JSON later has to call it again.
    made.Init();
    return made;
  }
  // The rows of a picture of 16 x 16 pixels, whose middle is the animation's own place: "r" red, "g" green.
  std::string See(int row) {
    Photograph();
    const Bitmap seen = camera.target->Read();
    std::string colors;
    // Only the right half is read, so letter 0 stands for x = 0 of the animation. Rows count
    // downwards from the middle, as y does in the timeline.
    for (int x = 8; x < 16; ++x) {
      const std::uint8_t* pixel = seen.At(x, 8 + row);
      // The order matters: white is also strong in red and green, so blue is asked first. "R" is a
      // red between 91 and 200, such as a half transparent flag leaves.
      colors += pixel[2] > 200   ? 'w'
                : pixel[0] > 200 ? 'r'
                : pixel[1] > 200 ? 'g'
                : pixel[0] > 90  ? 'R'
                                 : '.';
    }
    return colors;
  }

  World world;
  Camera& camera = Object::Make("camera").Add<Camera>();
};

// One element for a frame's list. Sprite("flag", 1, 0) gives {"ASI": {"N": "flag", "POS": {"x": 1,
// "y": 0}}}, with the place counted in pixels.
std::string Sprite(const std::string& name, int x, int y) {
  return R"({"ASI": {"N": ")" + name + R"(", "POS": {"x": )" + std::to_string(x) + R"(, "y": )" +
         std::to_string(y) + "}}}";
}
// One layer that shows these, each for a frame.
std::string Layer(const std::vector<std::string>& frames) {
  std::string text;
  // An entry may hold several elements joined by commas. The index is raised by the comma operator
  // at the end of the statement, after it has served both as the separator's test and as the
  // frame's start.
  for (int index = 0; auto& elements : frames)
    text += (index ? "," : "") + std::string(R"({"I": )") + std::to_string(index) + R"(, "DU": 1, "E": [)" +
            elements + "]}",
        ++index;
  return R"({"LN": "layer", "FR": [)" + text + "]}";
}

}  // namespace

TEST_F(Timelines, ShowSpritesAsTheyWereDrawn) {
  // Both sprites share one frame. The second is placed at y = 3 and is 2 pixels high once turned
  // back, so it fills rows 3 and 4 and leaves 2 and 5 empty.
  MainAnimation& animation = Play(Layer({Sprite("flag", 1, 0) + "," + Sprite("turned", 1, 3)}));
  animation.UpdateTimeline();
  EXPECT_EQ(See(0), ".rrgg...");
  EXPECT_EQ(See(2), "........");
  EXPECT_EQ(See(3), ".rrgg...");
  EXPECT_EQ(See(4), ".rrgg...");
  EXPECT_EQ(See(5), "........");
  animation.HideAllSceneObjects();
  EXPECT_EQ(See(0), "........");
}

TEST_F(Timelines, TellHowLargeTheirDocumentWantsThem) {
  MainAnimation& animation = Play(Layer({Sprite("flag", 0, 0)}));
  EXPECT_EQ(animation.GetScaling(), Vec2(1, 1)) << "unless it says so";
  // This document spells its keys out where Play uses the short ones, and both have to be
  // understood. The rotation must not leak into the scale, which is compared with a tolerance.
  animation.animationJson = Text(R"({"ANIMATION": {"StageInstance": {"SYMBOL_Instance": {"DecomposedMatrix":
      {"Rotation": {"z": 0.5}, "Scaling": {"x": 2, "y": 3}}}}, "TIMELINE": {}}})");
  animation.Init();
  EXPECT_NEAR(animation.GetScaling().x, 2, 1e-5);
  EXPECT_NEAR(animation.GetScaling().y, 3, 1e-5);
}

TEST_F(Timelines, CountThePicturesOfAFolder) {
  const ScratchFolder folder;
  for (const char* file : {"spritemap1.png", "spritemap2.png", "spritemap.json", "cover.png"})
    WriteFile(folder / file, "");
  // Just the two numbered pictures count, neither the JSON beside them nor a picture of another
  // name.
  EXPECT_EQ(MainAnimation::SpriteCount(folder / ""), 2);
}

TEST_F(Timelines, GoRoundFromALabelToItsEnd) {
  MainAnimation& animation =
      Play(R"({"LN": "labels", "FR": [{"N": "Stand", "I": 0, "DU": 1}, {"N": "Walk", "I": 1, "DU": 2}]},)" +
           Layer({Sprite("flag", 0, 0), Sprite("flag", 1, 0), Sprite("flag", 2, 0)}));
  // "Walk" starts at frame 1 and lasts two frames, so the updates show frames 1 and 2 and then 1
  // again. Frame 0 belongs to "Stand" and must not appear.
  animation.PlayAnimation("Walk");
  for (auto seen : {".rrgg...", "..rrgg..", ".rrgg..."}) {
    animation.UpdateTimeline();
    EXPECT_EQ(See(0), seen);
  }
  EXPECT_EQ(animation.framerate, 24);
}

TEST_F(Timelines, StandInOneAnother) {
  // A symbol of three frames in which the flag moves one pixel to the right each time, so the
  // picture tells which of its frames is shown.
  const std::string run = R"({"SN": "run", "TL": {"L": [)" +
                          Layer({Sprite("flag", 0, 0), Sprite("flag", 1, 0), Sprite("flag", 2, 0)}) + "]}}";
  // Each kind is placed anew in four frames of the outer timeline. A clip keeps its own count
  // across them: 0, 1, 2, then 0 again. The graphics start at their first frame every time, and FF
  // counts from 1, so 2 shows the flag at x = 1 and 3 shows it at x = 2.
  const std::tuple<const char*, const char*, std::vector<std::string>> kinds[] = {
      {R"("ST": "MC")",
       "a clip plays on where it stands again",
       {"rrgg....", ".rrgg...", "..rrgg..", "rrgg...."}},
      {R"("ST": "G", "LP": "LP", "FF": 2)",
       "each frame begins anew",
       {".rrgg...", ".rrgg...", ".rrgg...", ".rrgg..."}},
      {R"("ST": "G", "LP": "SF", "FF": 3)", "one picture", {"..rrgg..", "..rrgg..", "..rrgg..", "..rrgg.."}},
      {R"("ST": "B")", "a button is no animation", {"........", "........"}}};
  for (auto& [kind, why, pictures] : kinds) {
    const std::string placed = std::string(R"({"SI": {"SN": "run", )") + kind + "}}";
    MainAnimation& animation = Play(Layer({placed, placed, placed, placed}), run);
    for (auto& picture : pictures) {
      animation.UpdateTimeline();
      EXPECT_EQ(See(0), picture) << why;
    }
    // The next round makes its animation in the same place, and the old one would still be in the
    // picture.
    animation.Owner().DestroyNow();
  }
}

TEST_F(Timelines, ColourWhatStandsInThem) {
  // The first two letters would be "rr" without a colour. Half alpha dims them, full brightness
  // makes them white, and a full tint replaces red with green.
  const std::pair<const char*, const char*> colors[] = {{R"("M": "CA", "AM": 0.5)", "RR"},
                                                        {R"("M": "CBRT", "BRT": 1)", "ww"},
                                                        {R"("M": "T", "TC": "#00FF00", "TM": 1)", "gg"}};
  for (auto& [color, seen] : colors) {
    MainAnimation& animation =
        Play(Layer({std::string(R"({"SI": {"BM": {"N": "flag"}, "color": {)") + color + "}}}"}));
    animation.UpdateTimeline();
    EXPECT_EQ(See(0).substr(0, 2), seen) << color;
    animation.Owner().DestroyNow();
  }
}

TEST_F(Timelines, ThatStandInThemselvesComeToAnEnd) {
  // Each "self" holds two more, so following them without a limit would double the work at every
  // level. No sprite is involved, so the picture stays empty when the update returns.
  const std::string self = R"({"SI": {"SN": "self", "ST": "MC"}})";
  MainAnimation& animation =
      Play(Layer({self}), R"({"SN": "self", "TL": {"L": [)" + Layer({self + "," + self}) + "]}}");
  animation.UpdateTimeline();
  EXPECT_EQ(See(0), "........");
}

// The content build writes one of our figures in this way, too.
TEST_F(Timelines, OfAFigureLookLikeIt) {
  const std::string folder = "characters/timeline/tock/";
  if (!Assets::Has(folder + "Animation.json")) GTEST_SKIP() << "build the content first";
  camera.target = Texture::Target(400, 400);
  camera.size = 5;
  // Moves the object into view, copies the picture and destroys the object at once, so that the
  // figure is not in the picture of the animation that follows.
  auto seen = [&](Object& shown) {
    shown.position.y = -4;
    Photograph();
    const Bitmap picture = camera.target->Read();
    shown.DestroyNow();
    return picture;
  };
  for (auto clip : {"Sing0", "Sing2"}) {
    Figure& figure = Object::Make("figure").Add<Figure>();
    figure.rig = Assets::Load<const Rig>("characters/tock");
    figure.Begin(figure.rig->FindClip(clip), 0);
    figure.Hold(0);
    for (int frame = 0; frame < 60; ++frame) world.Frame(0.05f);  // what swings comes to rest
    const Bitmap drawn = seen(figure.Owner());

    MainAnimation& animation = Object::Make("animation").Add<MainAnimation>();
    animation.animationJson = Assets::Load<TextAsset>(folder + "Animation");
    animation.spritemapJson = Assets::Load<TextAsset>(folder + "spritemap1");
    animation.spritemap = Assets::Load<Picture>(folder + "spritemap1");
    animation.Init();
    // The label is chosen before the one update, so the photograph shows the clip's first frame,
    // as the figure is photographed from time 0.
    animation.PlayAnimation(clip);
    animation.UpdateTimeline();
    const Bitmap played = seen(animation.Owner());

    long different = 0, covered = 0;
    // Four bytes make a pixel, so this step compares the red channel alone. More than 20 counts as
    // covered, and a gap of more than 40 counts as different.
    for (std::size_t i = 0; i < drawn.pixels.size(); i += 4) {
      covered += drawn.pixels[i] > 20;
      different += std::abs(drawn.pixels[i] - played.pixels[i]) > 40;
    }
    // Two empty pictures would agree perfectly, so enough of the 160,000 pixels have to be covered
    // before the comparison means something.
    EXPECT_GT(covered, 10'000) << clip;
    EXPECT_LT(different, covered / 10) << clip;
  }
}
