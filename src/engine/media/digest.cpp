/*
 * Takes the MD5 sum of bytes with FFmpeg's libavutil, loading it first, and writes it in
 * hexadecimal.
 */
#include "engine/media/digest.h"

#include <fmt/format.h>

#include "engine/media/ffmpeg.h"

namespace engine {

std::string Md5(std::string_view bytes) {
  ffmpeg::LoadUtilities();
  std::uint8_t digest[16];
  av_md5_sum(digest, reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
  return fmt::format("{:02x}", fmt::join(digest, ""));
}

}  // namespace engine
