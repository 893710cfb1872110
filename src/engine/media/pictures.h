// PNG and JPEG files, read from and written to memory.
#pragma once
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/media/bitmap.h"
#include "engine/objects/room.h"

namespace engine {

struct TooLarge : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Throws a runtime_error that says what is wrong with the file: damaged, cut off, or TooLarge, which is wider
// or higher than maxSide. The room is for its pixels.
Bitmap DecodePicture(std::string_view file, Room& room, int maxSide = 8192);
inline Bitmap DecodePicture(std::string_view file, int maxSide = 8192) {
  Room room;
  return DecodePicture(file, room, maxSide);
}

std::string EncodePng(const Bitmap& picture);
std::string EncodeJpeg(const Bitmap& picture, int quality = 90);  // 1 to 100; transparent parts become white

}  // namespace engine
