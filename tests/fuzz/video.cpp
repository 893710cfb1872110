// Any bytes as a video, also after a jump back.
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>

#include "engine/media/gif.h"
#include "engine/media/video.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  using namespace engine;
  // The two readers have a try each, so that bytes refused as a GIF are still tried as a video.
  try {
    (void)ReadGifFacts({reinterpret_cast<const char*>(data), size});
  } catch (const std::runtime_error&) {}
  try {
    Video video(std::make_shared<std::string>(reinterpret_cast<const char*>(data), size), 512);
    Video::Picture picture;
    // At most twenty pictures are taken, so that a long video cannot hold up the run.
    for (int i = 0; i < 20 && video.Next(picture); ++i) {}
    // Back to half the time of the last picture: after one at 0.8 seconds the jump goes to 0.4.
    video.Seek(picture.time / 2);
    (void)video.Next(picture);
  } catch (const std::runtime_error&) {}
  return 0;
}
