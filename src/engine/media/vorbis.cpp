/*
 * Decodes Ogg Vorbis bytes in memory through vorbisfile, which reads them by way of Take, Move and
 * Tell. Open turns away what does not fit, then goes through the pages once to note the damaged
 * ranges, and Read leaves silence wherever it touches one. Reading moves both the stream and at_,
 * so one object serves one call at a time.
 */
#include "engine/media/vorbis.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <string>
#include <utility>

#include "engine/media/sample_rate.h"
#include "engine/objects/log.h"

namespace engine {

// Each page has a number, a checksum and the place at which it ends. So after a damaged one nobody knows
// where the next begins.
static std::vector<Vorbis::Gap> FindGaps(std::string_view file, long stream) {
  ogg_sync_state bytes{};
  std::memcpy(ogg_sync_buffer(&bytes, long(file.size())), file.data(), file.size());
  ogg_sync_wrote(&bytes, long(file.size()));
  std::vector<Vorbis::Gap> gaps;
  std::int64_t reached = 0;
  bool isMissing = false;
  ogg_page page;
  // A result of 0 ends the loop, as no whole page is left; a negative one means that bytes had to
  // be skipped.
  for (long number = 0; const int found = ogg_sync_pageout(&bytes, &page);) {
    if (found > 0 && ogg_page_serialno(&page) != stream) continue;  // a cover or an index may lie between
    isMissing = isMissing || found < 0 || ogg_page_pageno(&page) != number;
    if (found < 0) continue;
    number = ogg_page_pageno(&page) + 1;
    const std::int64_t end = ogg_page_granulepos(&page);
    if (end < 0) continue;  // all of it belongs to what ends on a later one
    // If page 3 ends at 4096, page 4 is lost and page 5 ends at 12288, the gap is 4096 to 12288.
    // Pages on which nothing ends leave isMissing set for the next that has an end.
    if (std::exchange(isMissing, false)) gaps.push_back({reached, end});
    reached = end;
  }
  ogg_sync_clear(&bytes);
  return gaps;
}

std::unique_ptr<Vorbis> Vorbis::Open(std::string_view file, std::shared_ptr<const void> keeper) {
  if (!file.starts_with("OggS")) return nullptr;  // the library would look for one behind anything else
  std::unique_ptr<Vorbis> opened(new Vorbis(file, std::move(keeper)));
  OggVorbis_File& stream = opened->stream_;
  if (ov_open_callbacks(opened.get(), &stream, nullptr, 0, {Take, Move, nullptr, Tell}) < 0) return nullptr;
  const vorbis_info& info = *ov_info(&stream, -1);
  opened->channels_ = info.channels;
  opened->frames_ = ov_pcm_total(&stream, -1);
  const bool isOurs = ov_streams(&stream) == 1 && info.rate == sampleRate && info.channels <= 2;
  if (!isOurs || opened->frames_ <= 0) return nullptr;
  opened->gaps_ = FindGaps(file, ov_serialnumber(&stream, -1));
  if (!opened->gaps_.empty())
    LogWarning(fmt::format("a sound of {:.0f} s is damaged after {:.1f} s, and silent where it is",
                           double(opened->frames_) / sampleRate, double(opened->gaps_[0].from) / sampleRate));
  // Copying waits until the file is accepted. The open stream goes on undisturbed, as at_ is an
  // offset and not a pointer.
  if (!opened->keeper_) {
    auto copy = std::make_shared<const std::string>(file);
    opened->file_ = *copy;
    opened->keeper_ = std::move(copy);
  }
  return opened;
}

void Vorbis::Read(std::int64_t first, std::span<std::int16_t> into) {
  // Every early return below leaves silence because of this, and so does the part beyond the last
  // frame.
  std::ranges::fill(into, std::int16_t(0));
  const std::int64_t end = std::min(first + std::int64_t(into.size()) / channels_, frames_);
  const auto isTouched = [&](const Gap& gap) { return gap.from < end && first < gap.to; };
  if (std::ranges::any_of(gaps_, isTouched)) return;
  // Reading on from where the last call ended spares the seek.
  if (ov_pcm_tell(&stream_) != first && ov_pcm_seek(&stream_, first) != 0) return;
  auto* to = reinterpret_cast<char*>(into.data());
  // ov_read counts in bytes and may give fewer than asked, hence the loop: 1024 stereo frames are
  // 4096 bytes.
  for (long left = long((end - first) * channels_ * 2), read; left > 0; left -= read, to += read)
    if ((read = ov_read(&stream_, to, int(left), 0, 2, 1, nullptr)) <= 0) return;
}

// ---- its file ----

std::size_t Vorbis::Take(void* into, std::size_t size, std::size_t count, void* self) {
  auto& vorbis = *static_cast<Vorbis*>(self);
  // Copying from beyond the end would throw, but Move refuses such places, so at_ stays within the
  // file.
  const std::size_t read = vorbis.file_.copy(static_cast<char*>(into), size * count, vorbis.at_);
  vorbis.at_ += read;
  return read / size;
}

int Vorbis::Move(void* self, ogg_int64_t offset, int from) {
  auto& vorbis = *static_cast<Vorbis*>(self);
  const auto size = ogg_int64_t(vorbis.file_.size());
  const ogg_int64_t to = offset + (from == SEEK_SET ? 0 : from == SEEK_CUR ? ogg_int64_t(vorbis.at_) : size);
  if (to < 0 || to > size) return -1;
  vorbis.at_ = std::size_t(to);
  return 0;
}

}  // namespace engine
