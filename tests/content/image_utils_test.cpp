// Pictures that the player brings along.
#include "content/image_utils.h"

#include <gtest/gtest.h>

#include "core/debug_log.h"
#include "engine/media/pictures.h"
#include "engine/store/files.h"
#include "scratch_folder.h"

using namespace quorvel;

namespace {

// Red counts the columns, green the rows from below.
Bitmap Ruled(int width, int height) {
  Bitmap picture(width, height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      std::uint8_t* pixel = picture.At(x, height - 1 - y);
      pixel[0] = std::uint8_t(x);
      pixel[1] = std::uint8_t(y);
      pixel[3] = 255;
    }
  return picture;
}

struct Corner {
  int x, y, opacity;
  bool operator==(const Corner&) const = default;
};
Corner LowerLeft(const Bitmap& picture) {
  const std::uint8_t* pixel = picture.At(0, picture.height - 1);
  return {pixel[0], pixel[1], pixel[3]};
}

}  // namespace

TEST(ImageUtils, CutTheMiddleAndScaleIt) {
  struct {
    int width, height, toWidth, toHeight;
    Corner corner;  // of what was cut, in the middle of the pixels that have become one
  } const cases[] = {{200, 100, 50, 50, {51, 1, 255}},   // the full height
                     {100, 200, 80, 40, {1, 75, 255}},   // the full width
                     {100, 100, 100, 100, {0, 0, 255}},  // as it was
                     {200, 1, 1, 1, {100, 0, 255}},      // one pixel is left of it
                     {4, 4, 8, 8, {0, 0, 255}}};         // drawn larger
  for (auto& [width, height, toWidth, toHeight, corner] : cases) {
    const Bitmap face = ImageUtils::CropAndScaleTexture(Ruled(width, height), toWidth, toHeight);
    EXPECT_EQ(face.width, toWidth);
    EXPECT_EQ(face.height, toHeight);
    const Corner found = LowerLeft(face);
    EXPECT_NEAR(found.x, corner.x, 1) << width << "x" << height;
    EXPECT_NEAR(found.y, corner.y, 1) << width << "x" << height;
    EXPECT_EQ(found.opacity, 255);
  }
}

// What cannot be seen leaves no colour at the edges.
TEST(ImageUtils, KeepColoursAtTransparentEdges) {
  Bitmap half(2, 1);
  half.pixels = {200, 100, 50, 255, 0, 0, 0, 0};
  EXPECT_EQ(Scaled(half, 1, 1).pixels, (std::vector<std::uint8_t>{200, 100, 50, 128}));
}

TEST(ImageUtils, CutWhereAnAnchorSaysAndLeaveTheOutsideTransparent) {
  using enum ImageAnchor;
  const std::pair<ImageAnchor, Corner> cases[] = {
      {TOP, {3, 8, 255}},    {BOTTOM, {3, 0, 255}},      {LEFT, {0, 4, 255}},
      {RIGHT, {6, 4, 255}},  {TOP_LEFT, {0, 8, 255}},    {TOP_RIGHT, {6, 8, 255}},
      {CENTER, {3, 4, 255}}, {BOTTOM_LEFT, {0, 0, 255}}, {BOTTOM_RIGHT, {6, 0, 255}}};
  for (auto& [anchor, corner] : cases)
    EXPECT_EQ(LowerLeft(ImageUtils::MakeCustomTexture(Ruled(10, 10), anchor, 4, 2)), corner)
        << NameOf(anchor);

  const Bitmap beyond = ImageUtils::MakeCustomTexture(Ruled(10, 10), 8, -1, 4, 3);
  EXPECT_EQ(LowerLeft(beyond), Corner(0, 0, 0));
  EXPECT_EQ(beyond.At(1, 0)[0], 9);
  EXPECT_EQ(beyond.At(2, 0)[3], 0);
  EXPECT_EQ(ImageUtils::MakeCustomSprite(Ruled(10, 10), 8, -1, 4, 3)->size, Vec2(4, 3));
}

TEST(ImageUtils, WriteAndReadFiles) {
  const ScratchFolder folder;
  ImageUtils::SaveTextureToInternalPath(folder / "new/face.png", Ruled(3, 2));
  ImageUtils::SaveTextureToInternalPath(folder / "face.PNG", Ruled(3, 2));
  EXPECT_EQ(ImageUtils::LoadTextureFromInternalPath(folder / "new/face.png")->pixels, Ruled(3, 2).pixels);
  EXPECT_TRUE(ReadFile(folder / "face.PNG")->starts_with("\xFF\xD8\xFF")) << "only \".png\" says so";
  EXPECT_EQ(ImageUtils::LoadSpriteFromInternalPath(folder / "face.PNG")->size, Vec2(3, 2));

  ImageUtils::SaveTextureToInternalPath(folder / "pip", Ruled(3, 2), "png");
  EXPECT_EQ(ImageUtils::LoadTextureFromInternalPath(folder / "pip", "png")->pixels, Ruled(3, 2).pixels);
  ImageUtils::DeleteTextureFromInternalPath(folder / "pip", "png");
  EXPECT_FALSE(std::filesystem::exists(folder / "pip.png"));

  DebugLog::isOn = true;
  LogCapture log;
  WriteFile(folder / "letter.png", "Dear Ann");
  for (auto name : {"letter.png", "missing.png"})
    EXPECT_FALSE(ImageUtils::LoadTextureFromInternalPath(folder / name)) << name;
  EXPECT_EQ(log.lines.size(), 2);
  DebugLog::isOn = false;
}
