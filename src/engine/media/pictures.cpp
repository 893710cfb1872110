/*
 * Turns PNG and JPEG files into RGBA bitmaps and back. DecodePicture picks a decoder by the file's
 * first bytes: PNG goes through libpng straight into the bitmap, JPEG through an FFmpeg decoder
 * and then ToBitmap. Both encoders set up a codec that is not open yet and leave the rest to
 * Encode, which opens it, converts the pixels where needed and returns the bytes of one packet.
 * Failures leave as exceptions.
 */
#include "engine/media/pictures.h"

#include <fmt/format.h>
#include <png.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/media/ffmpeg.h"

namespace engine {

using namespace ffmpeg;

namespace {

[[noreturn]] void RefuseLarge(int maxSide) {
  throw TooLarge(fmt::format("the picture is larger than {0} x {0} pixels", maxSide));
}

// Straight into its place: drawings are large, and memory that is touched for the first time is dear.
Bitmap DecodePng(std::string_view file, Room& room, int maxSide) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  // Frees what libpng holds on every way out, also when a check throws.
  const std::unique_ptr<png_image, void (*)(png_image*)> end(&image, png_image_free);
  auto check = [&](int result) {
    if (!result) throw std::runtime_error(fmt::format("the picture is damaged ({})", image.message));
  };
  check(png_image_begin_read_from_memory(&image, file.data(), file.size()));
  // Only the header has been read here, so too large a picture is refused before memory is taken
  // for its pixels.
  if (std::max(image.width, image.height) > unsigned(maxSide)) RefuseLarge(maxSide);
  image.format = PNG_FORMAT_RGBA;
  room.Take(std::uint64_t(image.width) * image.height, 4);
  Bitmap picture(int(image.width), int(image.height));
  // A row stride of 0 stands for rows without gaps, which is how the bitmap keeps them.
  check(png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr));
  return picture;
}

// One thread: starting more costs longer than a usual picture takes.
Codec OpenCodec(const AVCodec* kind) {
  Codec codec(avcodec_alloc_context3(kind));
  codec->thread_count = 1;
  return codec;
}

Frame MakeFrame(const Bitmap& size, AVPixelFormat format) {
  Frame frame(av_frame_alloc());
  frame->width = size.width;
  frame->height = size.height;
  frame->format = format;
  Check(av_frame_get_buffer(frame.get(), 0), "no memory for the picture");
  return frame;
}

// The library may read a little beyond the pixels, so it gets a copy with room around it.
Frame ToFrame(const Bitmap& picture) {
  Frame frame = MakeFrame(picture, AV_PIX_FMT_RGBA);
  const int rowSize = picture.width * 4;
  // The frame's rows may be longer than the bitmap's, as the library pads them, so both strides
  // are given.
  av_image_copy_plane(frame->data[0], frame->linesize[0], picture.pixels.data(), rowSize, rowSize,
                      picture.height);
  return frame;
}

Frame Convert(const AVFrame& from, const Bitmap& size, AVPixelFormat format) {
  Frame frame = MakeFrame(size, format);
  const Scaler scaler(
      sws_getContext(size.width, size.height, AVPixelFormat(from.format), size.width, size.height, format,
                     SWS_BILINEAR | SWS_ACCURATE_RND | SWS_FULL_CHR_H_INP, nullptr, nullptr, nullptr));
  sws_scale(scaler.get(), from.data, from.linesize, 0, size.height, frame->data, frame->linesize);
  return frame;
}

// The codec has to come unopened, with its pixel format, colour range and quality set; the size is
// filled in here because opening needs it.
std::string Encode(AVCodecContext& codec, const Bitmap& picture) {
  if (picture.width < 1 || picture.height < 1) throw std::runtime_error("an empty picture cannot be stored");
  codec.width = picture.width;
  codec.height = picture.height;
  codec.time_base = {1, 1};
  Check(avcodec_open2(&codec, codec.codec, nullptr), "the picture cannot be stored");

  Frame frame = ToFrame(picture);
  if (codec.pix_fmt != AV_PIX_FMT_RGBA) frame = Convert(*frame, picture, codec.pix_fmt);
  // Set on the frame that is sent, since Convert makes a new one without these values.
  frame->color_range = codec.color_range;
  frame->quality = codec.global_quality;

  const Packet packet(av_packet_alloc());
  Check(avcodec_send_frame(&codec, frame.get()), "the picture cannot be stored");
  Check(avcodec_receive_packet(&codec, packet.get()), "the picture cannot be stored");
  return {reinterpret_cast<const char*>(packet->data), std::size_t(packet->size)};
}

}  // namespace

static Bitmap DecodeJpeg(std::string_view file, Room& room, int maxSide) {
  LoadLibraries();
  // Declared before the codec, so that it is destroyed after it.
  FrameLimits limits(maxSide);
  Codec codec = OpenCodec(avcodec_find_decoder(AV_CODEC_ID_MJPEG));
  codec->err_recognition = AV_EF_CRCCHECK | AV_EF_BUFFER | AV_EF_EXPLODE;  // a cut-off picture is an error
  limits.Set(*codec);
  Check(avcodec_open2(codec.get(), codec->codec, nullptr), "the picture cannot be read");

  Frame frame(av_frame_alloc());
  int result = avcodec_send_packet(codec.get(), MakePacket(file).get());
  if (result >= 0) result = avcodec_receive_frame(codec.get(), frame.get());
  // Size comes before the other results, so that a picture refused for its size is reported as
  // TooLarge and not as damaged.
  if (codec->width > maxSide || codec->height > maxSide) RefuseLarge(maxSide);
  limits.Check();
  if (result == AVERROR(ENOMEM)) throw TooLarge("the picture takes more memory than one may");
  Check(result, "the picture is damaged");
  Bitmap picture;
  Scaler scaler;
  ToBitmap(*frame, scaler, picture, room, Colors::exact);
  return picture;
}

Bitmap DecodePicture(std::string_view file, Room& room, int maxSide) {
  if (file.starts_with("\x89PNG")) return DecodePng(file, room, maxSide);
  if (file.starts_with("\xFF\xD8\xFF")) return DecodeJpeg(file, room, maxSide);
  throw std::runtime_error(file.empty() ? "the picture is empty"
                                        : "this is neither a PNG nor a JPEG picture");
}

std::string EncodePng(const Bitmap& picture) {
  LoadLibraries();
  Codec codec = OpenCodec(avcodec_find_encoder(AV_CODEC_ID_PNG));
  codec->pix_fmt = AV_PIX_FMT_RGBA;
  // Differences to the row above pack so well that the quickest level still gives smaller files.
  av_opt_set(codec->priv_data, "pred", "up", 0);
  codec->compression_level = 1;
  return Encode(*codec, picture);
}

// Blends each colour with white by its alpha and leaves alpha itself alone. Adding half rounds to
// the nearest: colour 1 at alpha 128 gives 128 + 32385 = 32513, and with 127 more the division
// yields 128 instead of 127.
static Bitmap OnPaper(Bitmap picture) {
  constexpr int white = 255, half = 127;
  for (std::size_t at = 0; at < picture.pixels.size(); at += 4) {
    const int alpha = picture.pixels[at + 3];
    for (std::size_t color = at; color < at + 3; ++color)
      picture.pixels[color] =
          std::uint8_t((picture.pixels[color] * alpha + white * (255 - alpha) + half) / 255);
  }
  return picture;
}

std::string EncodeJpeg(const Bitmap& picture, int quality) {
  LoadLibraries();
  Codec codec = OpenCodec(avcodec_find_encoder(AV_CODEC_ID_MJPEG));
  codec->pix_fmt = AV_PIX_FMT_YUVJ444P;
  codec->color_range = AVCOL_RANGE_JPEG;
  // The usual scale from 1 to 100 says by how many percent the standard steps between levels shrink or grow;
  // the encoder's own scale has those standard steps at 8.
  const double percent = quality < 50 ? 5000.0 / std::max(quality, 1) : 200 - 2 * std::min(quality, 100);
  // Quality 90 gives 20 percent, thus 1.6 and rounded 2 steps; 25 gives 200 percent and 16 steps.
  // At 100 the result would be 0 and at 10 it would be 40, so they are clamped to 1 and 31.
  const int steps = std::clamp(int(std::lround(percent * 8 / 100)), 1, 31);
  codec->flags |= AV_CODEC_FLAG_QSCALE;
  codec->global_quality = steps * FF_QP2LAMBDA;
  return Encode(*codec, OnPaper(picture));
}

}  // namespace engine
