// Shows a video or an animated GIF on the sprite beside it.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/assets/assets.h"
#include "engine/draw/sprite.h"
#include "engine/media/video_stream.h"
#include "engine/sound/audio_source.h"

namespace engine {

struct VideoFile : Asset {
  std::string name, bytes;  // "videos/intro"; it is decoded while it plays
};

// With an audio source beside it, the video's own sound plays there and leads the pictures. Without one it is
// silent. Until its first picture is there, and if it cannot be read, the sprite shows what it showed before.
class VideoPlayer : public Component {
 public:
  // Decodes beside the game, then raises `ready`. In place of another file it goes on from the start.
  void Open(std::shared_ptr<const std::string> file);
  // Lets one that is not shown yet get ready, too. Call it in each frame until there is nothing to wait for.
  bool Prepare();
  bool HasVideo() const { return stream_ != nullptr; }  // none was given, or it cannot be read
  bool IsReady() const { return isReady_; }

  void Play();  // as soon as it is ready
  void Pause();
  void Stop();  // back to the first picture
  bool IsPlaying() const { return plays_; }
  bool HasEnded() const { return isReady_ && stream_->HasEnded(time_); }  // played again, it begins anew

  double Time() const;
  void SetTime(double seconds);  // raises `sought` when the picture is there
  double Length() const { return stream_ ? stream_->Length() : 0; }
  void SetSpeed(float newSpeed);
  float Speed() const { return speed; }

  Event<> ready, started, ended, sought;
  Event<std::string> failed;  // with the reason

 private:
  void Enabled() override;
  void Disabled() override { Pause(); }
  void Frame() override;

  void OpenFile();
  void TakeSound();
  void Advance();
  void Show(const Bitmap& bitmap);
  void End();
  void Fail(const std::string& reason);

  std::shared_ptr<VideoFile> file;  // opened when this becomes active
  bool loop = false, playWhenShown = false;
  float speed = 1;

  std::unique_ptr<VideoStream> stream_;
  std::optional<Background<ClipPtr>> sound_;  // while it is being decoded
  Ref<AudioSource> speaker_;                  // plays it
  PicturePtr picture_;                        // that changes
  double time_ = 0;                           // counted on through the laps of a loop
  bool isReady_ = false, plays_ = false, hasStarted_ = false, seeks_ = false;

  FIELDS(VideoPlayer, Component, file, loop, playWhenShown, speed, ready, started, ended, sought, failed)
};

}  // namespace engine
