// Any text as the description of a picture sheet.
#include "engine/objects/log.h"
#include "stage/jov_sprite_converter.h"

using namespace quorvel;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  static const auto sheet = std::make_shared<Texture>(Bitmap(8, 8));
  LogCapture quiet;
  try {
    JovSpriteConverter::Convert(sheet, std::string(reinterpret_cast<const char*>(data), size));
  } catch (const std::runtime_error&) {}
  return 0;
}
