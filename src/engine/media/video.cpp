/*
 * Gives a video's pictures one after the other as bitmaps with their time and duration. Next
 * decodes through the reader and converts only the pictures that end after the time in from, which
 * Seek sets and SkipTo can only raise.
 */
#include "engine/media/video.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/media/reader.h"

namespace engine {

using namespace ffmpeg;

struct Video::State {
  State(std::shared_ptr<const std::string> bytes, int maxSide)
      : file(std::move(bytes)), reader(*file, AVMEDIA_TYPE_VIDEO, maxSide) {}

  // Comes before the reader, which reads from these bytes and does not own them.
  std::shared_ptr<const std::string> file;
  Reader reader;
  Frame frame{av_frame_alloc()};
  Scaler scaler;
  double from = 0;  // pictures that end before this are skipped, after a seek
  bool hasPictures = false;
};

Video::Video(std::shared_ptr<const std::string> file, int maxSide)
    : state_(std::make_unique<State>(std::move(file), maxSide)) {
  if (Width() > maxSide || Height() > maxSide)
    throw std::runtime_error(fmt::format("the video is larger than {0} x {0} pixels", maxSide));
}

Video::~Video() = default;
Video::Video(Video&&) noexcept = default;
Video& Video::operator=(Video&&) noexcept = default;

int Video::Width() const { return state_->reader.Decoder().width; }
int Video::Height() const { return state_->reader.Decoder().height; }
double Video::Length() const { return state_->reader.Length(); }

bool Video::Next(Picture& into) {
  State& now = *state_;
  while (now.reader.Next(*now.frame)) {
    now.hasPictures = true;
    into.time = now.reader.TimeOf(*now.frame);
    into.duration = now.reader.DurationOf(*now.frame);
    // With from at 2, a picture from 1.5 to 2 is passed over and one from 1.75 to 2.25 is shown.
    if (into.time + into.duration <= now.from) continue;
    ToBitmap(*now.frame, now.scaler, into.bitmap, into.room, Colors::quick);
    return true;
  }
  if (!now.hasPictures) throw std::runtime_error("the file is damaged: nothing in it can be seen");
  return false;
}

// Does not move the reader: the pictures in between are still decoded, only not converted.
void Video::SkipTo(double time) { state_->from = std::max(state_->from, time); }

void Video::Seek(double time) {
  state_->reader.Seek(time);
  state_->from = time;
}

}  // namespace engine
