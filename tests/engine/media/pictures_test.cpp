#include "engine/media/pictures.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <stdexcept>

using namespace engine;

namespace {

Bitmap Painted(int width, int height) {
  Bitmap picture(width, height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      std::uint8_t* pixel = picture.At(x, y);
      pixel[0] = x * 255 / width;
      pixel[1] = y * 255 / height;
      pixel[2] = 128;
      pixel[3] = x < width / 2 ? 255 : 100;
    }
  return picture;
}

std::string ErrorOf(std::string_view file, int maxSide = 8192) {
  try {
    (void)DecodePicture(file, maxSide);
  } catch (const std::runtime_error& error) {
    return error.what();
  }
  return "no error";
}

}  // namespace

TEST(Pictures, PngKeepsEveryPixel) {
  Bitmap picture = Painted(37, 21);
  Bitmap read = DecodePicture(EncodePng(picture));
  EXPECT_EQ(read.width, 37);
  EXPECT_EQ(read.height, 21);
  EXPECT_EQ(read.pixels, picture.pixels);
}

TEST(Pictures, JpegKeepsColoursAndIsWhiteWhereNothingIs) {
  Bitmap picture = Painted(64, 48);
  std::string fine = EncodeJpeg(picture, 95), coarse = EncodeJpeg(picture, 30);
  EXPECT_LT(coarse.size(), fine.size());
  Bitmap read = DecodePicture(fine);
  ASSERT_EQ(read.pixels.size(), picture.pixels.size());
  int worst = 0;
  for (int y = 0; y < 48; ++y)
    for (int x = 0; x < 64; ++x)
      for (int c = 0; c < 3; ++c) {
        const int alpha = picture.At(x, y)[3],
                  seen = (picture.At(x, y)[c] * alpha + 255 * (255 - alpha)) / 255;
        worst = std::max(worst, std::abs(read.At(x, y)[c] - seen));
      }
  EXPECT_LE(worst, 8);
  EXPECT_EQ(read.At(63, 0)[3], 255);
}

TEST(Pictures, DamagedOrHugeOnesAreRefusedWithTheReason) {
  std::string png = EncodePng(Painted(64, 64)), jpeg = EncodeJpeg(Painted(64, 64));
  std::string huge = png;
  huge[16] = huge[20] = 0x7f;  // 2 thousand million pixels wide and high
  std::string flipped = png;
  flipped[png.size() / 2] ^= 1;
  EXPECT_THAT(ErrorOf(""), testing::HasSubstr("empty"));
  EXPECT_THAT(ErrorOf("#EXTM3U\nfile:///etc/passwd"), testing::HasSubstr("neither a PNG nor a JPEG"));
  EXPECT_THAT(ErrorOf(png, 63), testing::HasSubstr("larger than 63 x 63"));
  EXPECT_THAT(ErrorOf(jpeg, 63), testing::HasSubstr("larger than 63 x 63"));
  std::string photograph = jpeg;  // 8000 pixels wide, in layers that become clearer
  const std::size_t form = photograph.find("\xff\xc0");
  photograph[form + 1] = '\xc2';
  photograph[form + 5] = 0x17;
  photograph[form + 7] = 0x1f;
  EXPECT_THAT(ErrorOf(photograph), testing::HasSubstr("more memory"));
  for (const std::string& damaged : {huge, flipped, png.substr(0, 20), png.substr(0, png.size() / 2),
                                     jpeg.substr(0, 20), jpeg.substr(0, jpeg.size() / 2)})
    EXPECT_THAT(ErrorOf(damaged), testing::HasSubstr("damaged"));
}
