#include "engine/media/clip.h"

#include <fmt/format.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <stdexcept>

#include "engine/media/reader.h"

namespace engine {

using namespace ffmpeg;

namespace {

// Turns whatever the decoder gives into 16 bit samples at the clip's rate.
class Converter {
 public:
  explicit Converter(Clip& clip) : clip_(clip) {}

  void Add(const AVFrame& frame) {
    if (!resampler_ || frame.format != format_ || frame.sample_rate != rate_ ||
        frame.ch_layout.nb_channels != channels_)
      Begin(frame);  // also when the sound changes its form half way
    Convert(const_cast<const std::uint8_t**>(frame.extended_data), frame.nb_samples);
  }
  void Finish() {
    if (resampler_) Convert(nullptr, 0);  // the last samples wait inside for their neighbours
  }

 private:
  void Begin(const AVFrame& frame) {
    Finish();
    format_ = frame.format;
    rate_ = frame.sample_rate;
    channels_ = frame.ch_layout.nb_channels;
    AVChannelLayout from{}, to{};  // a copy frees what the layout held before
    if (frame.ch_layout.order == AV_CHANNEL_ORDER_UNSPEC)
      av_channel_layout_default(&from, channels_);
    else
      av_channel_layout_copy(&from, &frame.ch_layout);
    av_channel_layout_default(&to, clip_.channels);
    SwrContext* made = nullptr;
    const int result = swr_alloc_set_opts2(&made, &to, AV_SAMPLE_FMT_S16, Clip::rate, &from,
                                           AVSampleFormat(format_), rate_, 0, nullptr);
    resampler_.reset(made);
    av_channel_layout_uninit(&from);
    Check(result, "the sound has a form that cannot be read");
    Check(swr_init(made), "the sound has a form that cannot be read");
  }

  void Convert(const std::uint8_t** samples, int count) {
    const int room = swr_get_out_samples(resampler_.get(), count);
    if (room <= 0) return;
    const std::size_t before = clip_.samples.size();
    clip_.samples.resize(before + std::size_t(room) * clip_.channels);
    auto* into = reinterpret_cast<std::uint8_t*>(clip_.samples.data() + before);
    const int made = swr_convert(resampler_.get(), &into, room, samples, count);
    clip_.samples.resize(before + std::size_t(std::max(made, 0)) * clip_.channels);
  }

  Clip& clip_;
  Resampler resampler_;
  int format_ = 0, rate_ = 0, channels_ = 0;
};

// ---- Ogg Vorbis: all that the game itself brings along, and it plays long before FFmpeg has started ----

struct Bytes {
  std::string_view file;
  std::size_t at = 0;

  static std::size_t Read(void* into, std::size_t size, std::size_t count, void* self) {
    auto& [file, at] = *static_cast<Bytes*>(self);
    const std::size_t read = file.copy(static_cast<char*>(into), size * count, at);
    at += read;
    return read / size;
  }
  static int Seek(void* self, ogg_int64_t offset, int from) {
    auto& [file, at] = *static_cast<Bytes*>(self);
    const auto size = ogg_int64_t(file.size());
    const ogg_int64_t to = offset + (from == SEEK_SET ? 0 : from == SEEK_CUR ? ogg_int64_t(at) : size);
    if (to < 0 || to > size) return -1;
    at = std::size_t(to);
    return 0;
  }
  static long Tell(void* self) { return long(static_cast<Bytes*>(self)->at); }
};

// None for whatever is not as we write it: a single stream at the rate of all clips.
ClipPtr DecodeVorbis(std::string_view file, double maxSeconds) {
  Bytes bytes{file};
  OggVorbis_File vorbis{};
  if (ov_open_callbacks(&bytes, &vorbis, nullptr, 0, {Bytes::Read, Bytes::Seek, nullptr, Bytes::Tell}) < 0)
    return nullptr;
  const std::unique_ptr<OggVorbis_File, int (*)(OggVorbis_File*)> end(&vorbis, ov_clear);
  const vorbis_info& info = *ov_info(&vorbis, -1);
  const auto frames = ov_pcm_total(&vorbis, -1);
  const bool isOurs = ov_streams(&vorbis) == 1 && info.rate == Clip::rate && info.channels <= 2;
  if (!isOurs || frames <= 0 || double(frames) > maxSeconds * Clip::rate) return nullptr;

  auto clip = std::make_shared<Clip>();
  clip->channels = info.channels;
  clip->samples.resize(std::size_t(frames) * clip->channels);
  auto* into = reinterpret_cast<char*>(clip->samples.data());
  for (std::size_t left = clip->samples.size() * 2; left > 0;) {
    int stream = 0;
    const long read = ov_read(&vorbis, into, int(std::min<std::size_t>(left, 1 << 16)), 0, 2, 1, &stream);
    if (read <= 0) return nullptr;  // damaged: the other way makes the best of it
    into += read;
    left -= std::size_t(read);
  }
  return clip;
}

}  // namespace

ClipPtr DecodeSound(std::string_view file, double maxSeconds) {
  if (auto clip = DecodeVorbis(file, maxSeconds)) return clip;
  Reader reader(file, AVMEDIA_TYPE_AUDIO);
  auto clip = std::make_shared<Clip>();
  clip->channels = reader.Decoder().ch_layout.nb_channels > 1 ? 2 : 1;
  const double expected = std::min(reader.Length(), maxSeconds) + 0.1;
  clip->samples.reserve(std::size_t(expected * Clip::rate) * clip->channels);

  Converter converter(*clip);
  for (Frame frame(av_frame_alloc()); reader.Next(*frame);) {
    converter.Add(*frame);
    if (clip->Length() > maxSeconds)
      throw std::runtime_error(fmt::format("the sound is longer than {:.0f} s", maxSeconds));
  }
  converter.Finish();
  if (clip->samples.empty()) throw std::runtime_error("the file is damaged: nothing in it can be heard");
  if (const double announced = reader.CertainLength(); clip->Length() < announced - 1)
    throw std::runtime_error(
        fmt::format("the sound is cut off: {:.0f} of {:.0f} s are there", clip->Length(), announced));
  clip->samples.shrink_to_fit();
  return clip;
}

}  // namespace engine
