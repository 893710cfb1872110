// How pictures, canvases and decoration find their place and size.
#include "engine/draw/camera.h"
#include "engine/objects/template.h"
#include "engine/web/web.h"
#include "screen_test.h"
#include "ui/scenes/image_fit_utils.h"
#include "ui/widgets/motion_loops.h"
#include "ui/widgets/wide.h"

using namespace quorvel;

namespace {

// Takes its own measure as soon as it appears, as a list does.
class Measure : public Component {
 public:
  void Enabled() override { found = Owner().position; }
  Vec3 found;
  FIELDS(Measure, Component)
};
REGISTER(Measure)

struct Fitting : ScreenTest {
  // One that stands in the scene, filled as a template would fill it.
  template <class T>
  T& Put(const std::string& fields) {
    const std::string name = "thing" + std::to_string(++made);
    WriteFile(home / (name + ".json"), R"({"components": [)" + fields + "]}");
    Assets::AddRoot(home);
    return *Templates::Instantiate(name, &world.ActiveScene()).Get<T>();
  }
  int made = 0;
};

}  // namespace

TEST_F(Fitting, ANewPictureKeepsItsShape) {
  Image& image = Put<Image>(R"({"type": "RectTransform", "sizeDelta": [200, 10]}, {"type": "Image"})");
  image.picture = Picture::Of(std::make_shared<Texture>(Bitmap(100, 50)));
  ImageFitUtils::FitHeightToSprite(image);
  EXPECT_EQ(image.Owner().Get<RectTransform>()->sizeDelta, Vec2(200, 100));
}

TEST_F(Fitting, APictureThatDoesNotComeIsToldOnce) {
  WebClient web;
  Image& image = Put<Image>(R"({"type": "Image"})");
  std::string told;
  image.Run(ImageFitUtils::Download(
      "file:///etc/hostname", false, image, [&] { told += "shown "; }, [&] { told += "failed "; }));
  for (int frame = 0; frame < 60 && told.empty(); ++frame) {
    web.Frame();
    Frame();
  }
  EXPECT_EQ(told, "failed ");
}

TEST_F(Fitting, OnlyWhatSpansItsParentFillsIt) {
  Object& parent = world.ActiveScene();
  struct {
    const char* anchors;
    Vec2 size;
  } cases[] = {{R"("anchorMin": [0, 0], "anchorMax": [1, 1])", {0, 0}},
               {R"("anchorMin": [0.5, 0.5], "anchorMax": [0.5, 0.5])", {30, 40}}};
  for (auto& [anchors, size] : cases) {
    auto& rect = Put<RectTransform>(R"({"type": "RectTransform", "sizeDelta": [30, 40], )" +
                                    std::string(anchors) + "}");
    ImageFitUtils::PlaceUnder(rect.Owner(), {1, 2, 0}, {1, 1}, parent);
    EXPECT_EQ(rect.sizeDelta, size);
    EXPECT_EQ(rect.Owner().position.y, 2);
  }
}

TEST_F(Fitting, WideScreensKeepTheHeightOfTheDesign) {
  for (auto [orientation, match] : {std::pair(Orientation::portrait, 0.f), {Orientation::landscape, 1.f}}) {
    Screen::The().SetOrientation(orientation);
    EXPECT_EQ(Put<Canvas>(R"({"type": "Canvas"}, {"type": "CanvasScaleMatchModifier"})").match, match);
  }
  Screen::The().SetOrientation(Orientation::portrait);
}

TEST_F(Fitting, AStageGrowsUntilItsEdgeMeetsTheScreens) {
  auto& camera = world.ActiveScene().Add<Camera>();
  WriteFile(home / "stage.json", R"({
    "components": [{"type": "FitLeftPointToScreen", "leftPoint": "/Left"}],
    "children": [{"name": "Left", "position": [-2, 0]}]})");
  Assets::AddRoot(home);
  Object& stage = Templates::Instantiate("stage", &world.ActiveScene());
  Frame();
  EXPECT_NEAR(camera.WorldToScreen(Vec3(stage.Find("Left")->WorldPlacement().x, 0, 0)).x, 0, 0.1f);
}

TEST_F(Fitting, DecorationSwingsAndPulsesAroundItsPlace) {
  Object& swinging = Put<MovingLoop>(R"({"type": "MovingLoop", "range": 3})").Owner();
  swinging.position.y = 7;
  ImageScaleTick& pulse =
      Put<ImageScaleTick>(R"({"type": "ImageScaleTick", "scale": [1.2, 1.2], "time": 0.2})");
  pulse.Tick(120);
  float left = 0, right = 0, largest = 0;
  for (int frame = 0; frame < 240; ++frame) {
    Frame();
    left = std::min(left, swinging.position.x);
    right = std::max(right, swinging.position.x);
    largest = std::max(largest, pulse.Owner().scale.x);
  }
  EXPECT_NEAR(left, -3, 0.05f);
  EXPECT_NEAR(right, 3, 0.05f);
  EXPECT_EQ(swinging.position.y, 7);
  EXPECT_NEAR(largest, 1.2f, 0.01f);
  EXPECT_EQ(pulse.Owner().scale, Vec2(1, 1));
}

TEST_F(Fitting, AWideScreenHasItsOwnPlaces) {
  Object& panel = Put<WidePlace>(R"({"type": "WidePlace", "position": [-300, 0], "scale": [2, 2]})").Owner();
  Screen::The().SetOrientation(Orientation::landscape);
  EXPECT_EQ(panel.position, Vec3(-300, 0));
  EXPECT_EQ(panel.scale, Vec2(2, 2));
  Screen::The().SetOrientation(Orientation::portrait);
  EXPECT_EQ(panel.position, Vec3(0, 0));
  EXPECT_EQ(panel.scale, Vec2(1, 1));
}

TEST_F(Fitting, WhatAppearsOnAWideScreenFindsItsPlacesTaken) {
  Screen::The().SetOrientation(Orientation::landscape);
  auto& measure = Put<Measure>(R"({"type": "Measure"}, {"type": "WidePlace", "position": [-300, 0]})");
  Screen::The().SetOrientation(Orientation::portrait);
  EXPECT_EQ(measure.found, Vec3(-300, 0));
}
