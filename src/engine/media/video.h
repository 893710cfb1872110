// A video or an animated GIF in memory, read picture by picture. Decode on a worker, a few pictures ahead.
#pragma once
#include <memory>
#include <string>

#include "engine/media/bitmap.h"
#include "engine/objects/room.h"

namespace engine {

// Its sound is decoded like any other, from the same bytes; whoever plays that is the clock for the pictures.
class Video {
 public:
  struct Picture {
    Bitmap bitmap;
    double time = 0, duration = 0;  // when it is to be shown, from the start of the video
    Room room = Room::ForStrangers();
  };

  // Throws a runtime_error that says what is wrong with the file.
  explicit Video(std::shared_ptr<const std::string> file, int maxSide = 4096);
  ~Video();
  Video(Video&&) noexcept;
  Video& operator=(Video&&) noexcept;

  int Width() const;
  int Height() const;
  double Length() const;     // 0 when the file does not tell
  bool Next(Picture& into);  // false at the end; a picture that is used again takes no new memory
  void Seek(double time);    // the next picture is the one to be shown at this time
  void SkipTo(double time);  // leaves out pictures that end before

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace engine
