// Ogg Vorbis: all that the game itself brings along, and it plays long before FFmpeg has started. Nothing
// outside this folder includes it.
#pragma once
#include <vorbis/vorbisfile.h>

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

class Vorbis {
 public:
  // None for whatever is not as we write it: a single stream at the rate of all clips. `keeper` holds the
  // bytes; without one they are copied.
  static std::unique_ptr<Vorbis> Open(std::string_view file, std::shared_ptr<const void> keeper);
  ~Vorbis() { ov_clear(&stream_); }
  Vorbis(const Vorbis&) = delete;

  int Channels() const { return channels_; }
  std::int64_t Frames() const { return frames_; }

  // The samples from this frame on, the same wherever the last call ended. If any of them is damaged there is
  // only silence, so read in small pieces.
  void Read(std::int64_t first, std::span<std::int16_t> into);

  struct Gap {
    std::int64_t from, to;
  };

 private:
  Vorbis(std::string_view file, std::shared_ptr<const void> keeper) : file_(file), keeper_(keeper) {}
  static std::size_t Take(void* into, std::size_t size, std::size_t count, void* self);
  static int Move(void* self, ogg_int64_t offset, int from);
  static long Tell(void* self) { return long(static_cast<Vorbis*>(self)->at_); }

  std::string_view file_;
  std::shared_ptr<const void> keeper_;
  std::size_t at_ = 0;
  OggVorbis_File stream_{};
  std::vector<Gap> gaps_;  // where it is damaged
  int channels_ = 0;
  std::int64_t frames_ = 0;
};

}  // namespace engine
