// FFmpeg's structures as values that free themselves. Only this folder's .cpp files include it.
#pragma once
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/channel_layout.h>
#include <libavutil/imgutils.h>
#include <libavutil/md5.h>
#include <libavutil/opt.h>
#include <libavutil/pixdesc.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}
#include <memory>
#include <string>
#include <string_view>

#ifdef __linux__  // where a call finds its function when it is made, not when the game starts
#define LATE(name) extern "C" [[gnu::weak]] decltype(name) name;
#include "engine/media/ffmpeg_names.inc"
#undef LATE
#endif

#include "engine/media/bitmap.h"
#include "engine/objects/room.h"

namespace engine::ffmpeg {

// Before the first call. FFmpeg brings along some 90 libraries, which take time and 20 MB. What comes with
// the game is read without them.
void LoadLibraries();
void LoadUtilities();  // the one small library that all the others need

struct Free {
  void operator()(AVFrame* frame) const { av_frame_free(&frame); }
  void operator()(AVPacket* packet) const { av_packet_free(&packet); }
  void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
  void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
  void operator()(SwrContext* resampler) const { swr_free(&resampler); }
};
using Frame = std::unique_ptr<AVFrame, Free>;
using Packet = std::unique_ptr<AVPacket, Free>;
using Codec = std::unique_ptr<AVCodecContext, Free>;
using Scaler = std::unique_ptr<SwsContext, Free>;
using Resampler = std::unique_ptr<SwrContext, Free>;

// "the picture is damaged (Invalid data found when processing input)"
[[noreturn]] void Fail(std::string_view what, int code);
inline void Check(int code, std::string_view what) {
  if (code < 0) Fail(what, code);
}

Packet MakePacket(std::string_view bytes);

// A decoder refuses larger frames, and those for which there is no room, before it takes memory for them.
class FrameLimits {
 public:
  explicit FrameLimits(int maxSide) : maxSide_(maxSide) {}
  void Set(AVCodecContext& codec);  // this has to outlive it
  void Check() const;               // throws NoRoom when there was none

 private:
  static int MakeFrame(AVCodecContext* codec, AVFrame* frame, int flags);
  int maxSide_;
  std::string refusal_;
};

// Keeps the scaler between frames of the same kind, and the bitmap with its room between those of one size.
// Quick colours are a little coarser at sharp edges and save a video two thirds of its time.
enum class Colors { exact, quick };
void ToBitmap(const AVFrame& frame, Scaler& scaler, Bitmap& into, Room& room, Colors colors);

}  // namespace engine::ffmpeg
