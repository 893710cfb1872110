// Any bytes as a sound.
#include <cstddef>
#include <cstdint>
#include <stdexcept>

#include "engine/media/clip.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  try {
    (void)engine::DecodeSound({reinterpret_cast<const char*>(data), size}, 5);
  } catch (const std::runtime_error&) {}
  return 0;
}
