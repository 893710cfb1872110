// Adds up everything that sounds.
#pragma once
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "engine/objects/event.h"
#include "engine/sound/device_clock.h"
#include "engine/sound/voice.h"

namespace engine {

class AudioSource;

// Where the sound goes: a speaker, headphones, or nowhere.
struct AudioOutput {
  std::string name;    // as the system calls it; empty without a device
  double latency = 0;  // seconds from the mixer to the ear, as far as the device tells
  bool wireless = false;
  bool HasDevice() const { return !name.empty(); }
};

// Sources live on the main thread, mixing runs on the device's. Between BeginFrame and EndFrame all sources
// read the same time; then the mixer gets copies of all of them at once. So whatever starts, stops or jumps
// in one frame does so on the same sample. Without a device time passes by Advance, and everything else stays
// the same.
class Mixer {
 public:
  Mixer() { the_ = this; }
  ~Mixer() { the_ = nullptr; }
  Mixer(const Mixer&) = delete;
  static Mixer& The() { return *the_; }

  void BeginFrame();
  void EndFrame();
  double Now() const { return now_; }  // seconds of sound, the same during a whole frame

  void Advance(double seconds);           // nobody listens: time passes, and nothing needs to be mixed
  void Mix(float* stereo, int frames);    // the sound of the next `frames`; they then have passed
  void Serve(float* stereo, int frames);  // the same for a device, whose calls also tell the time

  const AudioOutput& Output() const { return output_; }
  void SetOutput(AudioOutput output);  // sources play on
  Event<> outputChanged;

  // Sources that name a group are louder or quieter with it. 0 is unchanged, -80 is silence.
  void SetLevel(const std::string& group, float decibels);
  float Gain(const std::string& group) const;

 private:
  friend class AudioSource;
  std::uint32_t Add(AudioSource& source);
  void Gather();  // what all sources want to be heard of next
  void GoOn(float* stereo, int blend, std::int64_t moment);

  static inline Mixer* the_ = nullptr;
  std::vector<Ref<AudioSource>> sources_;  // by age, like all lists of voices
  std::uint32_t lastSource_ = 0;
  std::map<std::string, float> gains_;
  AudioOutput output_;
  DeviceClock clock_;
  double now_ = 0, rest_ = 0;

  std::vector<Voice> next_;  // filled by the main thread

  std::mutex mutex_;
  std::vector<Voice> handedOver_;  // guarded, like the two below
  bool isNew_ = false;
  std::int64_t mixed_ = 0;  // frames so far

  // Only for the thread that mixes. The lists go round, so that clips are always freed by the main thread.
  std::vector<Voice> playing_, before_;
};

}  // namespace engine
