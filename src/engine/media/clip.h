// A sound, ready to be mixed.
#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/media/sample_rate.h"
#include "engine/media/sound_faults.h"
#include "engine/objects/reflect.h"
#include "engine/objects/room.h"

namespace engine {

class LongSound;

// Short sounds lie in memory as they are heard. Long ones, such as songs, stay packed, a tenth as large, and
// are decoded a little ahead of whoever plays them. Nobody but the clip knows which of them it is.
class Clip : public Asset {
 public:
  static constexpr int rate = sampleRate;

  explicit Clip(std::vector<std::int16_t> samples = {}, int channels = 1, Room room = {});
  Clip(std::shared_ptr<LongSound> packed, Room room);

  std::string name;                           // "menuTheme"
  int Channels() const { return channels_; }  // 1 or 2, interleaved
  std::int64_t Frames() const { return frames_; }
  double Length() const { return double(frames_) / rate; }
  void Lengthen(double seconds);  // with silence, if it is shorter

  // The samples from this frame on, on any thread. Before and after the clip there is silence.
  void Read(std::int64_t first, std::span<std::int16_t> into) const;
  // Soon it will be played from this frame on. So that is decoded beside the game, and Read need not do it.
  void Expect(std::int64_t first) const;

 private:
  std::vector<std::int16_t> samples_;
  std::shared_ptr<LongSound> packed_;  // instead of them
  int channels_;
  std::int64_t frames_;
  Room room_;  // for its decoded samples
};
using ClipPtr = std::shared_ptr<Clip>;

constexpr double longestSound = 20 * 60;  // seconds

// Any usual sound file, or the sound of a video. `keeper` holds the file's bytes, which a long clip goes on
// reading; without one they are copied. What has to be decoded whole takes its time, so do it in the
// background. Throws a runtime_error that says what is wrong with the file.
ClipPtr DecodeSound(std::string_view file, std::shared_ptr<const void> keeper = nullptr,
                    Room room = Room::ForStrangers(), double maxSeconds = longestSound);
// One that the player brings: of a film or a long recording no more is read than it takes to refuse it.
ClipPtr DecodeSoundFile(const std::filesystem::path& file);

// Whether a sound ends before the file says it does, without decoding it. False for what is no sound.
bool IsCutOff(std::string_view file);

}  // namespace engine
