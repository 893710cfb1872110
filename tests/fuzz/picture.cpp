// Any bytes as a picture: it is read or refused, never more.
#include <cstddef>
#include <cstdint>
#include <stdexcept>

#include "engine/media/pictures.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  try {
    (void)engine::DecodePicture({reinterpret_cast<const char*>(data), size}, 1024);
  } catch (const std::runtime_error&) {}
  return 0;
}
