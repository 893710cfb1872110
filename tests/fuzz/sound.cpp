// Any bytes as a sound.
#include <cstddef>
#include <cstdint>
#include <stdexcept>

#include "engine/media/clip.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  try {
    const auto clip = engine::DecodeSound({reinterpret_cast<const char*>(data), size}, nullptr,
                                          engine::Room::ForStrangers(), 20);
    // Room for the whole clip, one sample for each channel of a frame: 100 frames of two channels
    // need 200. Bytes that are refused throw before this and are swallowed below.
    std::vector<std::int16_t> samples(std::size_t(clip->Frames() * clip->Channels()));
    clip->Read(0, samples);
  } catch (const std::runtime_error&) {}
  return 0;
}
