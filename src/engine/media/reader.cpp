/*
 * Demuxes one audio or video stream from a byte source and decodes it frame by frame. The
 * constructor opens the format over the Read and Move callbacks, which work on file_ and the
 * position at_, chooses the best stream and opens its decoder. Next then pulls frames and feeds
 * packets as the decoder asks for them. Seek moves within the open file or, where that fails, runs
 * Open again from the first byte. Time stamps are turned into seconds counted from the stream's
 * start.
 */
#include "engine/media/reader.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <vector>

#include "engine/media/sound_faults.h"

namespace engine::ffmpeg {

namespace {

constexpr char formats[] = "ogg,mp3,wav,flac,aac,aiff,mov,mp4,m4a,matroska,webm,gif";
constexpr char codecs[] =
    "vorbis,opus,libopus,mp3float,mp3,aac,flac,alac,"
    "pcm_u8,pcm_s16le,pcm_s16be,pcm_s24le,pcm_s24be,pcm_s32le,pcm_s32be,pcm_f32le,pcm_f32be,"
    "vp8,vp9,h264,hevc,libdav1d,mpeg4,theora,gif";

constexpr double longest = 1e6;  // seconds: files may name lengths that no number of samples can hold

// Some formats may name further files. This library is never to open one.
int RefuseToOpen(AVFormatContext*, AVIOContext**, const char*, int, AVDictionary**) {
  return AVERROR(EACCES);
}

}  // namespace

// ---- its bytes ----

Source::Source(std::string_view bytes)
    : size(std::int64_t(bytes.size())), read([bytes](std::int64_t from, char* into, int count) {
        return int(bytes.copy(into, std::size_t(count), std::size_t(from)));
      }) {}

// A file that cannot be opened gets size 0, which the reader refuses as empty. Copies of the
// source share one stream and its position, so each read seeks first.
Source::Source(const std::filesystem::path& path) {
  const auto file = std::make_shared<std::ifstream>(path, std::ios::binary | std::ios::ate);
  size = *file ? std::int64_t(file->tellg()) : 0;
  read = [file](std::int64_t from, char* into, int count) {
    // A read that ran past the end leaves the stream in a failed state, in which later reads would
    // give nothing.
    file->clear();
    file->seekg(from).read(into, count);
    return int(file->gcount());
  };
}

// Gives fewer bytes near the end: of a file of 100, asking for 16 from 95 gives 5, and from beyond
// the end none.
std::string Source::Part(std::int64_t from, int count) const {
  std::string part(std::size_t(count), ' ');
  from = std::clamp<std::int64_t>(from, 0, size);
  part.resize(std::size_t(read(from, part.data(), int(std::min<std::int64_t>(count, size - from)))));
  return part;
}

// ---- opening it ----

void Reader::Free::operator()(AVIOContext* bytes) const {
  // The context does not free its buffer. It may also have swapped the one from Open for another,
  // so the pointer is taken from the context.
  av_freep(&bytes->buffer);
  avio_context_free(&bytes);
}

Reader::Reader(Source file, AVMediaType kind, int maxSide)
    : file_(std::move(file)), kind_(kind), maxSide_(maxSide), frames_(maxSide) {
  if (file_.size <= 0) throw std::runtime_error("the file is empty");
  Open();
  CountIndex();
}

void Reader::Open() {
  // Seek comes here again too, so the old state goes first: the decoder, then the format, which
  // still refers to bytes_.
  codec_.reset();
  format_.reset();
  at_ = 0;
  constexpr int bufferSize = 1 << 16;
  bytes_.reset(avio_alloc_context(static_cast<std::uint8_t*>(av_malloc(bufferSize)), bufferSize, 0, this,
                                  Read, nullptr, Move));
  AVFormatContext* format = avformat_alloc_context();
  format->pb = bytes_.get();
  format->io_open = RefuseToOpen;
  format->format_whitelist = av_strdup(formats);
  format->codec_whitelist = av_strdup(codecs);
  format->protocol_whitelist = av_strdup("none");
  format->max_streams = 8;  // more than pictures, sound and what a camera adds
  const int opened = avformat_open_input(&format, nullptr, nullptr, nullptr);  // frees it when it fails
  const char* unknown = "this is no sound or video that can be read";
  if (opened == AVERROR(EINVAL)) throw SoundOfOtherKind(unknown);  // a format, but none of ours
  Check(opened, unknown);
  format_.reset(format);
  LookAtStreams();

  const char* missing =
      kind_ == AVMEDIA_TYPE_AUDIO ? "the file holds no sound" : "the file holds no pictures";
  const AVCodec* codec = nullptr;
  const int index = av_find_best_stream(format, kind_, -1, -1, &codec, 0);
  if (index == AVERROR_DECODER_NOT_FOUND) throw SoundOfOtherKind("nothing here can read its sound or video");
  if (index < 0 || !codec) throw std::runtime_error(missing);
  for (unsigned i = 0; i < format->nb_streams; ++i)
    if (int(i) != index) format->streams[i]->discard = AVDISCARD_ALL;
  stream_ = format->streams[index];
  OpenDecoder(*codec);
}

// It has an entry for each packet that the file says it has.
void Reader::CountIndex() {
  constexpr std::uint64_t decoder = 4 << 20;  // with all that it needs besides its frames
  room_.Take(decoder);
  for (unsigned i = 0; i < format_->nb_streams; ++i)
    room_.Take(std::uint64_t(avformat_index_get_entries_count(format_->streams[i])), sizeof(AVIndexEntry));
}

void Reader::LookAtStreams() {
  std::vector<AVDictionary*> limits(format_->nb_streams);  // it may decode a picture to learn its form
  for (AVDictionary*& limit : limits)
    av_dict_set_int(&limit, "max_pixels", std::int64_t(maxSide_) * maxSide_, 0);
  const int result = avformat_find_stream_info(format_.get(), limits.data());
  // Freed before the check, which may throw.
  for (AVDictionary*& limit : limits) av_dict_free(&limit);
  Check(result, "the file is damaged");
}

void Reader::OpenDecoder(const AVCodec& kind) {
  codec_.reset(avcodec_alloc_context3(&kind));
  codec_->thread_count = 1;  // whoever decodes is already a worker
  codec_->codec_whitelist = av_strdup(codecs);
  codec_->pkt_timebase = stream_->time_base;
  frames_.Set(*codec_);
  Check(avcodec_parameters_to_context(codec_.get(), stream_->codecpar), "the file is damaged");
  if (avcodec_open2(codec_.get(), &kind, nullptr) < 0)
    throw SoundOfOtherKind("the file is written in a way that cannot be read");
}

int Reader::Read(void* self, std::uint8_t* into, int size) {
  auto& reader = *static_cast<Reader*>(self);
  const std::int64_t left = reader.file_.size - reader.at_;
  if (left <= 0) return AVERROR_EOF;
  const int count =
      reader.file_.read(reader.at_, reinterpret_cast<char*>(into), int(std::min<std::int64_t>(size, left)));
  if (count <= 0) return AVERROR_EOF;
  reader.at_ += count;
  return count;
}

std::int64_t Reader::Move(void* self, std::int64_t offset, int from) {
  auto& reader = *static_cast<Reader*>(self);
  const std::int64_t size = reader.file_.size;
  from &= ~AVSEEK_FORCE;
  // Asks for the size and moves nothing.
  if (from == AVSEEK_SIZE) return size;
  const std::int64_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? reader.at_ : size;
  // Compared without adding, so that no offset can overflow: at 100 of 1000 bytes, -100 to 900 are
  // allowed.
  if (offset < -start || offset > size - start) return AVERROR(EINVAL);
  return reader.at_ = start + offset;
}

// Takes a frame if the decoder has one, otherwise feeds it the next packet of this stream and asks
// again. At the end of the file a null packet drains the decoder, which then answers AVERROR_EOF
// and ends the loop.
bool Reader::Next(AVFrame& frame) {
  for (;;) {
    const int got = avcodec_receive_frame(codec_.get(), &frame);
    if (got >= 0) return true;
    // A frame refused for lack of room must not pass for mere damage, so this throws first.
    frames_.Check();
    if (got == AVERROR_EOF) return false;
    // After any other error too: a player would rather miss a damaged moment than the whole song.
    const int read = av_read_frame(format_.get(), packet_.get());
    if (read < 0) {
      avcodec_send_packet(codec_.get(), nullptr);  // hands out what the decoder still holds
      continue;
    }
    if (packet_->stream_index == stream_->index) avcodec_send_packet(codec_.get(), packet_.get());
    av_packet_unref(packet_.get());
  }
}

void Reader::Seek(double time) {
  const bool canSeek = !(format_->iformat->flags & AVFMT_GENERIC_INDEX);  // a GIF can only start again
  // With a time base of 1/1000, 2.5 seconds are 2500 ticks.
  const auto ticks = std::int64_t(std::clamp(time, 0.0, longest) / av_q2d(stream_->time_base));
  const auto to = av_sat_add64(Start(), ticks);
  // The decoder may still hold frames from the old place, and after the end it would take no more
  // packets until flushed.
  if (canSeek && av_seek_frame(format_.get(), stream_->index, to, AVSEEK_FLAG_BACKWARD) >= 0)
    avcodec_flush_buffers(codec_.get());
  else
    Open();
}

// Reads on from the current place without decoding. The latest end counts, since packets may come
// out of order of their time stamps: with a start of 100, one at 900 that lasts 30 ends at 830.
double Reader::FindEnd() {
  std::int64_t end = 0;
  for (; av_read_frame(format_.get(), packet_.get()) >= 0; av_packet_unref(packet_.get()))
    if (packet_->stream_index == stream_->index && packet_->pts != AV_NOPTS_VALUE)
      end = std::max(end, av_sat_add64(av_sat_sub64(packet_->pts, Start()), packet_->duration));
  return double(end) * av_q2d(stream_->time_base);
}

double Reader::Length() const {
  const double length = stream_->duration > 0 ? double(stream_->duration) * av_q2d(stream_->time_base)
                                              : double(format_->duration) / AV_TIME_BASE;  // below 0: unknown
  return std::clamp(length, 0., longest);
}

double Reader::CertainLength() const {
  const bool guessed = format_->duration_estimation_method == AVFMT_DURATION_FROM_BITRATE;
  return guessed || stream_->duration <= 0 ? 0 : double(stream_->duration) * av_q2d(stream_->time_base);
}

std::int64_t Reader::Start() const { return stream_->start_time == AV_NOPTS_VALUE ? 0 : stream_->start_time; }

double Reader::TimeOf(const AVFrame& frame) const {
  // A frame without a time stamp counts as being at the start.
  if (frame.best_effort_timestamp == AV_NOPTS_VALUE) return 0;
  return (double(frame.best_effort_timestamp) - double(Start())) * av_q2d(stream_->time_base);
}

double Reader::DurationOf(const AVFrame& frame) const {
#if LIBAVUTIL_VERSION_INT < AV_VERSION_INT(57, 30, 100)
  const std::int64_t duration = frame.pkt_duration;
#else
  const std::int64_t duration = frame.duration;
#endif
  // Without a duration, the mean frame rate has to do: 25 pictures a second give 0.04 seconds.
  // Without a rate either, it is a tenth of a second.
  if (duration > 0) return double(duration) * av_q2d(stream_->time_base);
  const AVRational rate = stream_->avg_frame_rate;
  return rate.num > 0 && rate.den > 0 ? av_q2d(av_inv_q(rate)) : 0.1;
}

}  // namespace engine::ffmpeg
