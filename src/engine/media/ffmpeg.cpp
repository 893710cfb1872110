/*
 * Loads FFmpeg's libraries at run time and wraps what its users share: errors as exceptions,
 * packets made from bytes, limits on frames, and pictures turned into RGBA. On Linux,
 * LoadUtilities or LoadLibraries has to run before the library functions they bring are called.
 * FrameLimits::MakeFrame is called from inside the decoder, where an exception must not pass
 * through C code, so it stores a refusal that FrameLimits::Check throws later.
 */
#include "engine/media/ffmpeg.h"

#include <dlfcn.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <limits>
#include <stdexcept>
#include <utility>

namespace engine::ffmpeg {

namespace {

void Load([[maybe_unused]] const char* name, [[maybe_unused]] int version) {
#ifdef __linux__
  // The major version comes from the headers used for building, because another one may lay out
  // its structures differently.
  const std::string file = fmt::format("lib{}.so.{}", name, version);
  if (!dlopen(file.c_str(), RTLD_LAZY | RTLD_GLOBAL)) throw std::runtime_error(dlerror());
#endif
}

}  // namespace

void LoadUtilities() {
  // A static is set up once, even with several threads. If Load throws, it stays undone and the
  // next call tries again.
  [[maybe_unused]] static const bool loaded = (Load("avutil", LIBAVUTIL_VERSION_MAJOR), true);
}

void LoadLibraries() {
  LoadUtilities();
  [[maybe_unused]] static const bool loaded = [] {
    // Each library comes after those it builds on: avcodec uses swresample, and avformat uses
    // avcodec.
    Load("swscale", LIBSWSCALE_VERSION_MAJOR);
    Load("swresample", LIBSWRESAMPLE_VERSION_MAJOR);
    Load("avcodec", LIBAVCODEC_VERSION_MAJOR);
    Load("avformat", LIBAVFORMAT_VERSION_MAJOR);
    // Errors reach the log through the exceptions of this folder, with the name of the file that failed.
    av_log_set_level(AV_LOG_QUIET);
    // The most for any one thing. Some files name the length of a table of which they hold nothing.
    constexpr std::size_t largestFrame = 72 << 20;  // 4096 x 4096 pixels with their edges
    av_max_alloc(largestFrame);
    return true;
  }();
}

void Fail(std::string_view what, int code) {
  char reason[AV_ERROR_MAX_STRING_SIZE] = "";
  av_strerror(code, reason, sizeof reason);
  throw std::runtime_error(fmt::format("{} ({})", what, reason));
}

Packet MakePacket(std::string_view bytes) {
  // FFmpeg counts the size as an int and adds padding to it, so the limit stays well below the
  // largest int.
  if (bytes.size() > std::numeric_limits<int>::max() / 2) throw std::runtime_error("the file is too large");
  Packet packet(av_packet_alloc());
  Check(av_new_packet(packet.get(), int(bytes.size())), "no memory for the file");
  std::memcpy(packet->data, bytes.data(), bytes.size());
  return packet;
}

void FrameLimits::Set(AVCodecContext& codec) {
  // The codec keeps a bare pointer, so this object must stay in its place for as long as the codec
  // makes frames.
  codec.opaque = this;
  codec.get_buffer2 = MakeFrame;
}

void FrameLimits::Check() const {
  if (!refusal_.empty()) throw NoRoom(refusal_);
}

// It goes with the last one in the library who holds the frame.
static AVBufferRef* ForFrame(Room room) {
  const auto giveBack = [](void* held, std::uint8_t*) { delete static_cast<Room*>(held); };
  return av_buffer_create(nullptr, 0, giveBack, new Room(std::move(room)), 0);
}

int FrameLimits::MakeFrame(AVCodecContext* codec, AVFrame* frame, int flags) {
  auto& limits = *static_cast<FrameLimits*>(codec->opaque);
  if (frame->width > limits.maxSide_ || frame->height > limits.maxSide_) return AVERROR(EFBIG);
  constexpr int edge = 64;
  const int size = av_image_get_buffer_size(AVPixelFormat(frame->format), frame->width, frame->height, edge);
  try {
    Room room = Room::ForStrangers();
    room.Take(std::uint64_t(std::max(size, 0)));  // a piece of sound has no size
    // Tied to the frame, so the memory counts as taken until the last reference to it has gone.
    frame->opaque_ref = ForFrame(std::move(room));
  } catch (const NoRoom& none) {
    limits.refusal_ = none.what();
    return AVERROR(ENOMEM);
  }
  return avcodec_default_get_buffer2(codec, frame, flags);
}

void ToBitmap(const AVFrame& frame, Scaler& scaler, Bitmap& into, Room& room, Colors colors) {
  const auto format = AVPixelFormat(frame.format);
  const int width = frame.width, height = frame.height;
  if (into.width != width || into.height != height) {
    // The old picture is freed and its share given back first, so that the two never count at
    // once. At an unchanged size both are used again.
    into = {};
    room.Keep(0);
    room.Take(std::uint64_t(width) * std::uint64_t(height), 4);
    into = Bitmap(width, height);
  }
  std::uint8_t* const rows[] = {into.pixels.data()};
  const int rowSizes[] = {width * 4};
  if (format == AV_PIX_FMT_RGBA) {
    // Copied row by row, as the frame's rows may be longer than width * 4.
    av_image_copy_plane(rows[0], rowSizes[0], frame.data[0], frame.linesize[0], rowSizes[0], height);
    return;
  }
  // The library's quick way leaves out the last columns of a picture whose width is no multiple of 16.
  const bool isQuick = colors == Colors::quick && width % 16 == 0;
  const int way = isQuick ? SWS_BILINEAR : SWS_BILINEAR | SWS_ACCURATE_RND | SWS_FULL_CHR_H_INT;
  // sws_getCachedContext returns the old context if it still fits, or else frees it and makes
  // another. Therefore scaler lets go of it first and owns whatever comes back.
  scaler.reset(sws_getCachedContext(scaler.release(), width, height, format, width, height, AV_PIX_FMT_RGBA,
                                    way, nullptr, nullptr, nullptr));
  if (!scaler) throw std::runtime_error("its pixels have a form that cannot be read");
  const AVPixFmtDescriptor& pixels = *av_pix_fmt_desc_get(format);
  // Only brightness and colour difference formats need a matrix; RGB and grey ones skip this. A
  // frame that does not name BT.709 is read as BT.601, and one not marked as full range as
  // limited.
  if (pixels.nb_components >= 3 && !(pixels.flags & AV_PIX_FMT_FLAG_RGB)) {
    const bool highDefinition = frame.colorspace == AVCOL_SPC_BT709;
    const int* matrix = sws_getCoefficients(highDefinition ? SWS_CS_ITU709 : SWS_CS_ITU601);
    const bool fullRange = frame.color_range == AVCOL_RANGE_JPEG;
    sws_setColorspaceDetails(scaler.get(), matrix, fullRange, matrix, 1, 0, 1 << 16, 1 << 16);
  }
  Check(sws_scale(scaler.get(), frame.data, frame.linesize, 0, height, rows, rowSizes),
        "its pixels cannot be read");
}

}  // namespace engine::ffmpeg
