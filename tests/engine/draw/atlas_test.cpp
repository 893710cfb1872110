/*
 * Writes a sheet of 200 by 100 pixels with its list of parts, loads the parts by name and checks
 * their sizes, places and pivots. Lists measure from the top and pictures from the bottom, so
 * heights are turned over on the way. The folder is the single root, and a test may add files to
 * it before it loads them.
 */
#include "engine/draw/atlas.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/assets.h"
#include "engine/media/pictures.h"
#include "engine/objects/log.h"
#include "scratch_folder.h"

using namespace engine;

namespace {

class AtlasTest : public testing::Test {
 protected:
  AtlasTest() {
    std::filesystem::create_directories(home / "ui");
    Write("ui/kit.png", EncodePng(Bitmap(200, 100)));
    Write("ui/kit.atlas.json", R"({"texture": "kit.png", "scale": 2, "size": [300, 300], "parts": [
      {"name": "button.go", "rect": [20, 10, 100, 50], "offset": [40, 60], "pivot": [30, 35], "border": [4, 3, 2, 1]},
      {"name": "dot", "rect": [150, 0, 10, 10], "pivot": [0, 0]},
      {"name": "shine", "rect": [160, 20, 10.5, 10], "scale": 0.25, "offset": [0, 0], "pivot": [21, 10]}]})");
    Write("ui/logo.png", EncodePng(Bitmap(30, 40)));
    Write("ui/broken.png", "no picture");
    Assets::AddRoot(home);
  }
  ~AtlasTest() override { Assets::Reset(); }
  void Write(const std::string& file, const std::string& bytes) {
    std::ofstream(home / file, std::ios::binary) << bytes;
  }
  ScratchFolder home;
};

}  // namespace

TEST_F(AtlasTest, APartIsFoundByNameAndTurnedOver) {
  // The scale of 2 halves 100 by 50 to 50 by 25. Upwards, the part starts at 1 - (10 + 50) / 100 =
  // 0.4. The pivot is (30 - 40 / 2) / 50 = 0.2 across and 1 - (35 - 60 / 2) / 25 = 0.8 up.
  auto button = Assets::Load<Picture>("ui/kit/button.go"), dot = Assets::Load<Picture>("ui/kit/dot");
  EXPECT_EQ(button->texture, dot->texture);
  EXPECT_EQ(button->size, Vec2(50, 25));
  EXPECT_FLOAT_EQ(button->uv.x, 0.1f);
  EXPECT_FLOAT_EQ(button->uv.y, 0.4f);
  EXPECT_FLOAT_EQ(button->uv.Top(), 0.9f);
  EXPECT_FLOAT_EQ(button->pivot.x, 0.2f);
  EXPECT_FLOAT_EQ(button->pivot.y, 0.8f);
  EXPECT_EQ(button->left, 4);
  EXPECT_EQ(button->bottom, 1);
  EXPECT_EQ(dot->pivot, Vec2(0.5f, 0.5f));
  EXPECT_FALSE(dot->IsPanel());
}

TEST_F(AtlasTest, APartThatIsKeptSmallIsShownInItsSize) {
  auto shine = Assets::Load<Picture>("ui/kit/shine");
  // The part's scale multiplies the sheet's: 10.5 / (2 * 0.25) = 21 and 10 / 0.5 = 20.
  EXPECT_EQ(shine->size, Vec2(21, 20));
  EXPECT_FLOAT_EQ(shine->uv.width, 10.5f / 200);
  EXPECT_EQ(shine->pivot, Vec2(1, 0.5f));
}

// Lists show the faces of many characters.
TEST_F(AtlasTest, PartsWithAnAtlasOfTheirOwnLeaveTheRestAlone) {
  Write("ui/kit.face.atlas.json", R"({"texture": "logo.png", "parts": [
    {"name": "face.glad", "rect": [0, 0, 10, 10]}, {"name": "face.sad", "rect": [10, 0, 10, 20]}]})");
  EXPECT_EQ(Assets::Load<Picture>("ui/kit/face.sad")->size, Vec2(10, 20));
  EXPECT_FALSE(Assets::IsLoaded("ui/kit", typeid(Atlas)));
  // No atlas is there for icon, so the sheet is searched and its dot serves: 10 / 2 = 5.
  EXPECT_EQ(Assets::Load<Picture>("ui/kit/icon.dot")->size, Vec2(5, 5)) << "none has been made of it";
}

TEST_F(AtlasTest, APictureMayStandAlone) { EXPECT_EQ(Assets::Load<Picture>("ui/logo")->size, Vec2(30, 40)); }

TEST_F(AtlasTest, AMissingOrDamagedPictureIsReportedOnceAndStandsOut) {
  for (std::string path : {"ui/none", "none/at/all", "ui/kit/none", "ui/broken"}) {
    LogCapture log;
    EXPECT_GT(Assets::Load<Picture>(path)->size.x, 50) << path;
    Assets::Load<Picture>(path);
    EXPECT_EQ(log.lines.size(), 1u) << path;
    EXPECT_TRUE(log.Has(path));
  }
}
