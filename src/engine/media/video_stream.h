// A video that is being shown: its pictures are decoded beside the game, a little ahead of their moment.
#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/media/video.h"
#include "engine/objects/background.h"

namespace engine {

class VideoStream {
 public:
  VideoStream(std::shared_ptr<const std::string> file, bool loops);

  // The picture for this moment, or none while the last one still holds. A video that loops counts on through
  // its laps. Throws a runtime_error that says what is wrong with the file.
  const Bitmap* Show(double time);
  void Seek(double time);
  void Change(std::shared_ptr<const std::string> file);  // to another one, from its start

  bool IsReady() const { return !ahead_.empty(); }  // the picture to begin with is there
  bool HasEnded(double time) const;
  double Length() const { return length_; }  // 0 until it is known

 private:
  struct Decoder;  // lives on the worker while that is at work
  struct Batch {
    std::vector<Video::Picture> pictures;
    double length = 0;
    bool isLast = false;
  };
  void TakeBatch();
  void DecodeOn(double time);

  std::shared_ptr<Decoder> decoder_;
  std::optional<Background<Batch>> work_;
  std::deque<Video::Picture> ahead_;          // the first one is on show
  std::vector<Video::Picture> spare_;         // their memory is used again
  std::optional<double> seek_;                // for the worker's next turn,
  std::shared_ptr<const std::string> other_;  // like the file to go on with
  bool isNew_ = false, isLast_ = false;
  double length_ = 0;
};

}  // namespace engine
