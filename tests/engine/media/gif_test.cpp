#include "engine/media/gif.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/media/media_files.h"
#include "engine/media/video.h"
#include "gif_of.h"

using namespace engine;

TEST(Gif, TellsItsSizeAndLength) {
  const GifFacts facts = ReadGifFacts(GifOf({red, green, blue}, 7, 5, 20));
  EXPECT_EQ(facts.width, 7);
  EXPECT_EQ(facts.height, 5);
  EXPECT_EQ(facts.pictures, 3);
  EXPECT_DOUBLE_EQ(facts.length, 0.6);
  EXPECT_DOUBLE_EQ(ReadGifFacts(GifOf({red, green}, 4, 4, 0)).length, 0.2) << "as all players take it";

  const std::string squares = ReadMediaFile("squares.gif");
  Video video(std::make_shared<std::string>(squares));
  double length = 0;
  for (Video::Picture picture; video.Next(picture);) length = picture.time + picture.duration;
  EXPECT_NEAR(ReadGifFacts(squares).length, length, 1e-6);
}

TEST(Gif, IsRefusedWhereverItBreaksOff) {
  const std::string gif = GifOf({red, green});
  const std::size_t first = 56,
                    control = 8;  // where the first picture ends, and what says how long it is seen
  for (std::size_t size = 0; size + 1 < gif.size(); ++size)
    if (size != first && size != first + control)
      EXPECT_THROW(ReadGifFacts(gif.substr(0, size)), std::runtime_error) << size;
  EXPECT_EQ(ReadGifFacts(gif.substr(0, gif.size() - 1)).pictures, 2) << "many lack the mark of the end";
  EXPECT_THROW(ReadGifFacts(ReadMediaFile("red-blue.webm")), std::runtime_error);
}
