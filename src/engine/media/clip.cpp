/*
 * Turns sound files into Clips and gives out their samples. DecodeSound tries Vorbis first, where
 * a long sound can stay packed; what that declines goes through a Reader and a Converter, which
 * gathers resampled frames in one vector. DecodeSoundFile looks at the end and the announced
 * length before it decodes anything, and IsCutOff judges the end of a file without making a clip.
 * The Room for the memory is handed along and ends up in the Clip.
 */
#include "engine/media/clip.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "engine/media/long_sound.h"
#include "engine/media/reader.h"

namespace engine {

using namespace ffmpeg;

// frames_ is counted from samples_, since the parameter has been emptied by then. That works
// because samples_ is declared before it. channels must not be 0.
Clip::Clip(std::vector<std::int16_t> samples, int channels, Room room)
    : samples_(std::move(samples)),
      channels_(channels),
      frames_(std::int64_t(samples_.size()) / channels),
      room_(std::move(room)) {}

Clip::Clip(std::shared_ptr<LongSound> packed, Room room)
    : packed_(std::move(packed)),
      channels_(packed_->Channels()),
      frames_(packed_->Frames()),
      room_(std::move(room)) {}

// Only the count grows; Read fills what lies past the stored samples with silence.
void Clip::Lengthen(double seconds) { frames_ = std::max(frames_, std::int64_t(std::ceil(seconds * rate))); }

void Clip::Read(std::int64_t first, std::span<std::int16_t> into) const {
  // What is really stored, not frames_, which Lengthen may have raised.
  const std::int64_t there = packed_ ? packed_->Frames() : std::int64_t(samples_.size()) / channels_;
  const std::int64_t wanted = std::int64_t(into.size()) / channels_;
  // The part of `into` that the clip covers, in frames. With first at -100, 256 frames wanted and
  // 1000 there, from is 100 and to is 256: 100 silent frames, then 156 from the clip's start.
  // Beyond the end, to falls back to from and the part is empty.
  const std::int64_t from = std::clamp<std::int64_t>(-first, 0, wanted);
  const std::int64_t to = std::clamp(there - first, from, wanted);
  const auto part = into.subspan(std::size_t(from * channels_), std::size_t((to - from) * channels_));
  std::fill(into.begin(), part.begin(), std::int16_t(0));
  std::fill(part.end(), into.end(), std::int16_t(0));
  if (part.empty()) return;
  if (packed_)
    packed_->Read(first + from, part);
  else
    std::copy_n(samples_.begin() + (first + from) * channels_, part.size(), part.begin());
}

void Clip::Expect(std::int64_t first) const {
  if (packed_ && first < packed_->Frames()) packed_->Expect(first);
}

// ==== decoding ====

namespace {

// Turns whatever the decoder gives into 16 bit samples at the clip's rate.
class Converter {
 public:
  Converter(int channels, Room& room, double maxSeconds)
      : channelsOfClip_(channels), room_(room), maxSeconds_(maxSeconds) {}

  void Add(const AVFrame& frame) {
    if (!resampler_ || frame.format != format_ || frame.sample_rate != rate_ ||
        frame.ch_layout.nb_channels != channels_)
      Begin(frame);  // also when the sound changes its form half way
    // Asked before the frame is converted, so that a file without an end stops here instead of
    // filling the memory.
    if (Length() + double(frame.nb_samples) / rate_ > maxSeconds_)
      throw SoundTooLong(fmt::format("the sound is longer than {:.0f} s", maxSeconds_));
    Convert(const_cast<const std::uint8_t**>(frame.extended_data), frame.nb_samples);
  }
  // All at once, as far as the file tells its length: growing takes twice the memory.
  void Expect(double seconds) { MakeRoom(std::size_t(std::min(seconds, maxSeconds_) * Clip::rate)); }
  void Finish() {
    if (resampler_) Convert(nullptr, 0);  // the last samples wait inside for their neighbours
  }
  double Length() const { return double(samples.size()) / double(channelsOfClip_ * Clip::rate); }

  std::vector<std::int16_t> samples;

 private:
  void Begin(const AVFrame& frame) {
    // The old resampler may still hold samples, which have to come out before those of the new
    // form. On the first frame there is none, and nothing happens.
    Finish();
    format_ = frame.format;
    rate_ = frame.sample_rate;
    channels_ = frame.ch_layout.nb_channels;
    AVChannelLayout from{}, to{};  // a copy frees what the layout held before
    if (frame.ch_layout.order == AV_CHANNEL_ORDER_UNSPEC)
      av_channel_layout_default(&from, channels_);
    else
      av_channel_layout_copy(&from, &frame.ch_layout);
    av_channel_layout_default(&to, channelsOfClip_);
    SwrContext* made = nullptr;
    const int result = swr_alloc_set_opts2(&made, &to, AV_SAMPLE_FMT_S16, Clip::rate, &from,
                                           AVSampleFormat(format_), rate_, 0, nullptr);
    // Owned before the checks, which may throw; for the same reason the layout is freed before
    // them.
    resampler_.reset(made);
    av_channel_layout_uninit(&from);
    Check(result, "the sound has a form that cannot be read");
    Check(swr_init(made), "the sound has a form that cannot be read");
  }

  void Convert(const std::uint8_t** from, int count) {
    // An upper bound. The vector grows by that much and is then cut to what was really made; an
    // error, being negative, adds nothing.
    const int most = swr_get_out_samples(resampler_.get(), count);
    if (most <= 0) return;
    MakeRoom(std::size_t(most));
    const std::size_t before = samples.size(), channels = std::size_t(channelsOfClip_);
    samples.resize(before + std::size_t(most) * channels);
    auto* into = reinterpret_cast<std::uint8_t*>(samples.data() + before);
    const int made = swr_convert(resampler_.get(), &into, most, from, count);
    samples.resize(before + std::size_t(std::max(made, 0)) * channels);
  }

  void MakeRoom(std::size_t frames) {
    const std::size_t there = samples.capacity(),
                      needed = samples.size() + frames * std::size_t(channelsOfClip_);
    if (needed <= there) return;
    // Grows by half at least, so that not every frame moves all samples: with room for 1000 and
    // 1100 needed, it becomes 1500. The Room is asked for the 500 more before they are reserved,
    // as it may refuse by throwing.
    const std::size_t wanted = std::max(needed, there + there / 2);
    room_.Take(wanted - there, sizeof samples[0]);
    samples.reserve(wanted);
  }

  const int channelsOfClip_;
  Room& room_;
  const double maxSeconds_;
  Resampler resampler_;
  int format_ = 0, rate_ = 0, channels_ = 0;
};

// None for what FFmpeg has to read.
ClipPtr DecodeVorbis(std::string_view file, std::shared_ptr<const void> keeper, Room& room,
                     double maxSeconds) {
  constexpr std::size_t mostWhole = 2 << 20;  // bytes: 11 seconds, or 22 with one channel
  auto vorbis = Vorbis::Open(file, std::move(keeper));
  // A sound that is too long is declined too; Converter then checks the limit while it decodes.
  if (!vorbis || double(vorbis->Frames()) > maxSeconds * Clip::rate) return nullptr;
  // Channels and count have to be read before vorbis is moved into the LongSound.
  const int channels = vorbis->Channels();
  const auto count = std::size_t(vorbis->Frames() * channels);
  const auto sound = std::make_shared<LongSound>(std::move(vorbis));
  if (count * sizeof(std::int16_t) > mostWhole) {
    // Only what the LongSound itself takes, not the size of all its decoded samples.
    room.Take(sound->Memory());
    return std::make_shared<Clip>(sound, std::move(room));
  }
  room.Take(count, sizeof(std::int16_t));
  std::vector<std::int16_t> samples(count);
  sound->Read(0, samples);
  return std::make_shared<Clip>(std::move(samples), channels, std::move(room));
}

ClipPtr DecodeWhole(Reader& reader, Room room, double maxSeconds) {
  // More than two channels are mixed down to two.
  const int channels = reader.Decoder().ch_layout.nb_channels > 1 ? 2 : 1;
  Converter sound(channels, room, maxSeconds);
  // The tenth of a second on top spares the vector from growing for a few samples more than
  // announced.
  sound.Expect(reader.Length() + 0.1);
  for (Frame frame(av_frame_alloc()); reader.Next(*frame);) sound.Add(*frame);
  sound.Finish();
  if (sound.samples.empty()) throw std::runtime_error("the file is damaged: nothing in it can be heard");
  // Less than a second may be missing without complaint: of 60 s, 59.5 pass and 58 do not. If 0 is
  // announced, this never holds.
  if (const double announced = reader.CertainLength(); sound.Length() < announced - 1)
    throw SoundCutOff(
        fmt::format("the sound is cut off: {:.0f} of {:.0f} s are there", sound.Length(), announced));
  // Growing may have left spare memory. It is given back before the Room is told the final size.
  sound.samples.shrink_to_fit();
  room.Keep(sound.samples.size() * sizeof sound.samples[0]);
  return std::make_shared<Clip>(std::move(sound.samples), channels, std::move(room));
}

}  // namespace

ClipPtr DecodeSound(std::string_view file, std::shared_ptr<const void> keeper, Room room, double maxSeconds) {
  // The Room goes by reference and is touched only once a clip is certain to be tried as Vorbis,
  // so after a none it is still whole for DecodeWhole.
  if (auto clip = DecodeVorbis(file, keeper, room, maxSeconds)) return clip;
  Reader reader(file, AVMEDIA_TYPE_AUDIO);
  return DecodeWhole(reader, std::move(room), maxSeconds);
}

// Each page of an Ogg file tells its size, and the last one that it is the last.
static bool HasLastPage(std::string_view ogg) {
  constexpr std::size_t head = 27;  // the last byte of it says how many sizes follow
  // Without any "OggS", rfind gives npos and the page is empty. Then byte gives 0 everywhere, and
  // the flag below is missing.
  const std::string_view page = ogg.substr(std::min(ogg.rfind("OggS"), ogg.size()));
  const auto byte = [&](std::size_t i) { return i < page.size() ? std::uint8_t(page[i]) : 0u; };
  // Header, table of sizes, then the sizes themselves: with two of 255 and 40 the page takes 27 +
  // 2 + 295 = 324 bytes.
  std::size_t size = head + byte(head - 1);
  for (std::size_t i = head; i < head + byte(head - 1); ++i) size += byte(i);
  constexpr unsigned last = 4;
  return (byte(5) & last) && size <= page.size();
}

// One that was written while it was recorded does not know its size, and says as much as it can.
static bool IsShorterThanItSays(std::string_view head, std::int64_t there) {
  constexpr std::size_t unknown = 0x7ffff000;
  std::size_t size = 0;
  // The size is in bytes 4 to 7, lowest first, so it is read from the back: 24 08 00 00 in
  // hexadecimal gives 0x824, or 2084.
  for (std::size_t i = 8; i-- > 4;) size = size << 8 | std::uint8_t(i < head.size() ? head[i] : 0);
  // The size in a RIFF head leaves out the first 8 bytes, so a file that lacks no more than 8
  // still passes.
  return size < unknown && there < std::int64_t(size);
}

// None for what has to be read through.
static std::optional<bool> EndsEarly(const Source& file) {
  // An Ogg page has at most 27 + 255 + 255 * 255 = 65307 bytes, so the last one begins within this
  // stretch.
  constexpr int largestPage = 1 << 16;
  const std::string head = file.Part(0, 8);
  if (head.starts_with("OggS")) return !HasLastPage(file.Part(file.size - largestPage, largestPage));
  if (head.starts_with("RIFF")) return IsShorterThanItSays(head, file.size);
  return {};
}

bool IsCutOff(std::string_view file) {
  if (const auto told = EndsEarly(file)) return *told;
  if (file.find('\0') == file.npos) return false;  // a text, for which FFmpeg need not start
  try {
    Reader reader(file, AVMEDIA_TYPE_AUDIO);
    return reader.FindEnd() < reader.CertainLength() - 1;
  } catch (const std::runtime_error&) {
    return false;
  }
}

ClipPtr DecodeSoundFile(const std::filesystem::path& path) {
  constexpr int mostPacked = 64 << 20;
  const Source source(path);
  if (EndsEarly(source).value_or(false)) throw SoundCutOff("the sound is cut off: its end is missing");
  Reader reader(source, AVMEDIA_TYPE_AUDIO);
  if (reader.CertainLength() > longestSound)
    throw SoundTooLong(fmt::format("the sound is longer than {:.0f} s", longestSound));
  // Only an Ogg file of moderate size is worth holding in memory, since it may stay packed.
  // Anything else is decoded straight from the source.
  if (source.Part(0, 4) != "OggS" || source.size > mostPacked)
    return DecodeWhole(reader, Room::ForStrangers(), longestSound);
  // The string is both the bytes and their keeper, so a long clip can go on reading them after
  // this returns.
  const auto packed = std::make_shared<const std::string>(source.Part(0, int(source.size)));
  return DecodeSound(*packed, packed);
}

}  // namespace engine
