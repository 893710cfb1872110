/*
 * Plays a video on the sprite of its object, with the sound going to an AudioSource if there is
 * one. Open sets up the picture stream and has the sound decoded in the background; Frame then
 * moves the time on, shows the picture for it and tells the listeners. Nothing counts as ready
 * until both pictures and sound are. With a speaker its clock leads the pictures, otherwise the
 * frame steps do.
 */
#include "engine/motion/video_player.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/objects/log.h"
#include "engine/objects/object.h"

namespace engine {

REGISTER(VideoPlayer, Play, Pause, Stop, SetSpeed)

static std::shared_ptr<Asset> LoadVideo(const std::string& path) {
  const std::string file = Assets::WithEnding(path, {".webm", ".mp4", ".gif"});
  if (file.empty()) throw std::runtime_error("there is no such video");
  auto video = std::make_shared<VideoFile>();
  video->name = path;
  video->bytes = Assets::Read(file);
  return video;
}
static const Assets::Loader videos(typeid(VideoFile), LoadVideo);

void VideoPlayer::Enabled() {
  OpenFile();
  if (playWhenShown) Play();
}

void VideoPlayer::OpenFile() {
  // The pointer to the bytes shares ownership of the whole file, which thus lives as long as
  // anyone reads them.
  if (!stream_ && file) Open({file, &file->bytes});
}

bool VideoPlayer::Prepare() {
  OpenFile();
  if (stream_ && !isReady_) Frame();
  // Having no stream counts as prepared, too, so a missing or failed video keeps nobody waiting.
  return !stream_ || isReady_;
}

void VideoPlayer::Open(std::shared_ptr<const std::string> bytes) {
  Stop();
  speaker_ = Owner().Get<AudioSource>();
  if (stream_ && !speaker_)
    stream_->Change(bytes);
  else
    stream_ = std::make_unique<VideoStream>(bytes, loop && !speaker_);
  if (speaker_) sound_ = InBackground([bytes] { return DecodeSound(*bytes, bytes); });
  // Stop above may have marked a seek on the old stream; clearing it here keeps `sought` from
  // being told for that.
  isReady_ = hasStarted_ = seeks_ = false;
}

void VideoPlayer::Play() {
  if (HasEnded()) SetTime(0);
  plays_ = true;
  // Before it is ready only the wish is noted; Frame calls Play again then, and the sound starts
  // with the pictures.
  if (isReady_ && speaker_) speaker_->Play();
}

void VideoPlayer::Pause() {
  plays_ = false;
  if (speaker_) speaker_->Pause();
}

void VideoPlayer::Stop() {
  Pause();
  if (stream_) SetTime(0);
}

double VideoPlayer::Time() const {
  if (speaker_) return speaker_->Time();
  // A silent loop lets `time_` run on through all rounds: at 9 with length 4 it reads as 1.
  return loop && Length() > 0 ? std::fmod(time_, Length()) : time_;
}

void VideoPlayer::SetTime(double seconds) {
  if (!stream_) return;
  time_ = seconds;
  // Stays set until Frame finds the stream ready, and meanwhile holds the time of a silent video
  // still.
  seeks_ = true;
  stream_->Seek(seconds);
  if (speaker_) speaker_->SetTime(seconds);
}

void VideoPlayer::SetSpeed(float newSpeed) {
  speed = newSpeed;
  if (speaker_) speaker_->SetPitch(speed);
}

void VideoPlayer::Frame() {
  if (!stream_) return;
  try {
    Advance();
    if (const Bitmap* bitmap = stream_->Show(time_)) Show(*bitmap);
  } catch (const std::exception& error) {
    return Fail(error.what());
  }
  if (!stream_->IsReady()) return;
  TakeSound();
  if (sound_) return;
  const bool hasSought = std::exchange(seeks_, false);  // whoever hears of it may seek anew
  // Marked ready before Play, which would otherwise leave the speaker silent.
  if (!std::exchange(isReady_, true)) {
    if (plays_) Play();
    ready();
  }
  if (hasSought) sought();
  if (plays_ && !std::exchange(hasStarted_, true)) started();
  if (plays_ && HasEnded()) End();
}

void VideoPlayer::Advance() {
  if (!plays_ || !isReady_) return;
  if (speaker_)
    time_ = speaker_->HeardTime();
  else if (!seeks_)
    time_ += engine::Time().step * speed;
}

void VideoPlayer::TakeSound() {
  if (!sound_ || !sound_->IsDone()) return;
  // `sound_` is emptied before the result is read, so a failed decoding does not keep Frame
  // waiting either.
  const Background<ClipPtr> done = *std::exchange(sound_, {});
  try {
    const ClipPtr clip = done.Result();
    clip->Lengthen(Length());  // the pictures follow the sound to their end
    if (!speaker_) return;
    speaker_->SetClip(clip);
    speaker_->SetPitch(speed);
    speaker_->SetTime(time_);
  } catch (const std::runtime_error&) {
    speaker_ = nullptr;  // a silent video
  }
}

void VideoPlayer::Show(const Bitmap& bitmap) {
  // Pictures of equal size reuse the texture; only a new size needs another one.
  const bool fits = picture_ && picture_->size == Vec2(float(bitmap.width), float(bitmap.height));
  if (fits) {
    picture_->texture->Update(0, 0, bitmap);
  } else {
    Room room = Room::ForStrangers();
    room.Take(bitmap.pixels.size());
    picture_ = Picture::Of(std::make_shared<Texture>(bitmap, std::move(room)));
  }
  if (Ref<Sprite> sprite = Owner().Get<Sprite>()) sprite->picture = picture_;
}

void VideoPlayer::End() {
  if (loop) {
    SetTime(0);
    // A round of a loop ends here, without telling `ended`.
    return Play();
  }
  plays_ = false;
  ended();
}

void VideoPlayer::Fail(const std::string& reason) {
  // The name is needed before `file` is dropped below. Dropping it keeps OpenFile from trying the
  // same file again.
  LogError("video " + (file ? file->name : "on " + Owner().name) + ": " + reason);
  stream_.reset();
  isReady_ = false;
  file.reset();
  plays_ = false;
  failed(reason);
}

}  // namespace engine
