// Reads the sound or the pictures of a media file. Only this folder's .cpp files include it.
#pragma once
#include <filesystem>
#include <functional>
#include <string>

#include "engine/media/ffmpeg.h"

namespace engine::ffmpeg {

// Where a file's bytes are.
struct Source {
  Source(std::string_view bytes);  // they must outlive the reader
  Source(const char* bytes) : Source(std::string_view(bytes)) {}
  Source(const std::string& bytes) : Source(std::string_view(bytes)) {}
  explicit Source(const std::filesystem::path& file);  // only what is asked for is read

  std::int64_t size = 0;
  std::function<int(std::int64_t from, char* into, int count)> read;  // how many there were
  std::string Part(std::int64_t from, int count) const;
};

// Files may come from strangers. So only known kinds are opened, and none can lead to another file or
// address: a playlist that poses as a song is refused.
class Reader {
 public:
  Reader(Source file, AVMediaType kind, int maxSide = 4096);
  Reader(const Reader&) = delete;
  Reader& operator=(const Reader&) = delete;

  bool Next(AVFrame& frame);  // false at the end
  void Seek(double time);     // to the last point before this time from which decoding can start

  AVCodecContext& Decoder() { return *codec_; }
  double Length() const;         // in seconds; 0 when the file tells nothing
  double CertainLength() const;  // only what it says of this very stream, no guess from the file's size
  double FindEnd();              // where its last packet ends; afterwards there is nothing left to decode
  double TimeOf(const AVFrame& frame) const;  // from the start of the stream
  double DurationOf(const AVFrame& frame) const;

 private:
  struct Free {
    void operator()(AVIOContext* bytes) const;
    void operator()(AVFormatContext* format) const { avformat_close_input(&format); }
  };
  static int Read(void* self, std::uint8_t* into, int size);
  static std::int64_t Move(void* self, std::int64_t offset, int from);
  void Open();
  void CountIndex();
  void LookAtStreams();
  void OpenDecoder(const AVCodec& kind);
  std::int64_t Start() const;  // the time stamp of the stream's beginning

  struct Libraries {
    Libraries() { LoadLibraries(); }
  };
  Libraries libraries_;  // comes before all that is made with them
  Source file_;
  std::int64_t at_ = 0;
  AVMediaType kind_;
  int maxSide_;
  FrameLimits frames_;
  Room room_ = Room::ForStrangers();
  std::unique_ptr<AVIOContext, Free> bytes_;
  std::unique_ptr<AVFormatContext, Free> format_;
  AVStream* stream_ = nullptr;
  Codec codec_;
  Packet packet_{av_packet_alloc()};
};

}  // namespace engine::ffmpeg
