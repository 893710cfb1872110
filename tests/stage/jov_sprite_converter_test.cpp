/*
 * Feeds the converter small XML texts together with a blank sheet of 100 x 50 pixels, and checks
 * the frames it cuts and the damaged texts it refuses.
 */
#include "stage/jov_sprite_converter.h"

#include <gmock/gmock.h>

#include "engine/objects/log.h"

using namespace quorvel;

TEST(JovSpriteConverter, CutsASheetIntoTheFramesThatItsTextLists) {
  LogCapture log;
  const auto sheet = std::make_shared<Texture>(Bitmap(100, 50));
  // "again" covers the same rectangle once 10.4 is taken as a whole pixel, so three entries leave
  // two frames.
  const auto frames = JovSpriteConverter::Convert(sheet, R"(<?xml version="1.0"?>
    <!-- <SubTexture name="none"/> --><TextureAtlas imagePath="a.png">
    <SubTexture name="a &amp; b" x="10" y="5" width="20" height="30"/>
    <SubTexture name="again" x='10.4' y='5' width='20' height='30'></SubTexture>
    <SubTexture name="thin"/></TextureAtlas>)");
  ASSERT_EQ(frames.size(), 2);
  EXPECT_TRUE(log.Has("a & b"));
  EXPECT_EQ(frames[0]->size, Vec2(20, 30));
  EXPECT_EQ(frames[0]->pivot, Vec2(0.5f, 0));
  EXPECT_FLOAT_EQ(frames[0]->uv.x, 0.1f);
  // The rectangle's lower edge lies at 5 + 30 = 35 from the top, which leaves 15 of 50 below it:
  // 0.3.
  EXPECT_FLOAT_EQ(frames[0]->uv.y, 0.3f) << "counted from below";
  EXPECT_EQ(frames[1]->size.x, 0);

  for (const char* damaged :
       {"<SubTexture x=\"1", "<SubTexture x=1/>", "<SubTexture x=\"wide\"/>", "<", "<!-- ",
        "<SubTexture name=\"&other;\"/>", "<!DOCTYPE a [<!ENTITY other SYSTEM \"file:///etc/passwd\">]><a/>"})
    EXPECT_THROW(JovSpriteConverter::Convert(sheet, damaged), std::runtime_error) << damaged;
}
