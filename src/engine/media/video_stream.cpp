/*
 * Keeps a few decoded pictures ready ahead of the moment they are due. Show drives it: it collects
 * a finished batch, drops the pictures whose time is over and starts the next job when too few are
 * left. A job starts only while work_ is empty, so the Decoder serves one job at a time. Seek and
 * Change just leave notes in seek_ and other_ for the next job, so neither waits for the worker.
 */
#include "engine/media/video_stream.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace engine {

static constexpr std::size_t picturesAhead = 4;

struct VideoStream::Decoder {
  std::shared_ptr<const std::string> file;
  bool loops;
  std::optional<Video> video;
  double lapStart = 0, lapLength = 0;

  Batch Next(double now, std::optional<double> seek, std::vector<Video::Picture> spare) {
    if (!video) {
      video.emplace(file);
      lapLength = video->Length();
    }
    if (loops && lapLength > 0 && now > lapStart + lapLength) seek = now;
    if (seek) Seek(*seek);
    video->SkipTo(now - lapStart);  // where decoding is slower than the video, pictures are left out

    Batch batch;
    int emptyLaps = 0;
    while (batch.pictures.size() < picturesAhead && !batch.isLast) {
      Video::Picture picture;
      if (!spare.empty()) {
        picture = std::move(spare.back());
        spare.pop_back();
      }
      if (video->Next(picture)) {
        // This compares places within the file, so it must come before lapStart is added. It also
        // finds the length of a file that tells none.
        lapLength = std::max(lapLength, picture.time + picture.duration);
        picture.time += lapStart;
        batch.pictures.push_back(std::move(picture));
        emptyLaps = 0;
      } else if (loops && lapLength > 0 && emptyLaps++ < 2) {
        // Two rewinds in a row without a picture end the stream, or a file that yields nothing
        // would keep the worker here.
        lapStart += lapLength;
        video->Seek(0);
      } else {
        batch.isLast = true;
      }
    }
    batch.length = lapLength;
    return batch;
  }

  void Take(std::shared_ptr<const std::string> other) {
    video.reset();
    file = std::move(other);
    lapStart = lapLength = 0;
  }

  void Seek(double time) {
    // With laps of 10 s, time 47 gives lapStart 40, and the file is sought at 7.
    lapStart = loops && lapLength > 0 ? std::floor(time / lapLength) * lapLength : 0;
    video->Seek(time - lapStart);
  }
};

VideoStream::VideoStream(std::shared_ptr<const std::string> file, bool loops)
    : decoder_(std::make_shared<Decoder>()) {
  decoder_->file = std::move(file);
  decoder_->loops = loops;
  DecodeOn(0);
}

void VideoStream::DecodeOn(double time) {
  const auto spare = std::make_shared<std::vector<Video::Picture>>(std::exchange(spare_, {}));
  work_ = InBackground([decoder = decoder_, time, other = std::exchange(other_, {}),
                        seek = std::exchange(seek_, {}), spare]() mutable {
    if (other) decoder->Take(std::move(other));
    return decoder->Next(time, seek, std::move(*spare));
  });
}

void VideoStream::TakeBatch() {
  if (!work_ || !work_->IsDone()) return;
  const Background<Batch> done = *std::exchange(work_, {});
  if (other_) return;  // whatever was wrong with the former file
  Batch& batch = done.Result();
  // The length is kept even when a seek is pending, as it belongs to the same file.
  length_ = batch.length;
  if (seek_) return;  // these pictures come from where it was before
  isNew_ = isNew_ || ahead_.empty();
  isLast_ = batch.isLast;
  std::move(batch.pictures.begin(), batch.pictures.end(), std::back_inserter(ahead_));
}

const Bitmap* VideoStream::Show(double time) {
  TakeBatch();
  // With pictures at 0, 0.04 and 0.08, time 0.05 drops the first one only: a picture holds until
  // its successor is due.
  while (ahead_.size() > 1 && ahead_[1].time <= time) {
    spare_.push_back(std::move(ahead_.front()));
    ahead_.pop_front();
    isNew_ = true;
  }
  if (!work_ && (seek_ || (!isLast_ && ahead_.size() < picturesAhead))) DecodeOn(time);
  // The pointer holds until a later Show, Seek or Change moves this picture to the spares.
  return std::exchange(isNew_, false) && !ahead_.empty() ? &ahead_.front().bitmap : nullptr;
}

void VideoStream::Seek(double time) {
  seek_ = time;
  isLast_ = isNew_ = false;
  std::move(ahead_.begin(), ahead_.end(), std::back_inserter(spare_));
  ahead_.clear();
}

void VideoStream::Change(std::shared_ptr<const std::string> file) {
  Seek(0);
  seek_.reset();  // it begins there anyway
  other_ = std::move(file);
  length_ = 0;
}

bool VideoStream::HasEnded(double time) const {
  return isLast_ && (ahead_.empty() || time >= ahead_.back().time + ahead_.back().duration);
}

}  // namespace engine
