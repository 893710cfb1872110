// The speaker, headphones or whatever else the system plays sound on.
#pragma once
#include <cstdint>
#include <string>

#include "engine/sound/mixer.h"

namespace engine {

// Open it when the program starts and keep it: some systems stay silent for a second or two after opening.
// When the player plugs in headphones, it follows there. Without any device the game goes on in silence, and
// looks for one again and again.
class SoundDevice {
 public:
  explicit SoundDevice(Mixer& mixer);
  ~SoundDevice();  // before the mixer's
  SoundDevice(const SoundDevice&) = delete;

  void Frame(float seconds);  // looks whether the player has changed the device

 private:
  void Open();
  void Close();
  void FallSilent(const std::string& reason);

  Mixer& mixer_;
  std::uint32_t device_ = 0;
  std::string default_;  // the system's choice when it was opened
  float sinceCheck_ = 0;
  bool isSilent_ = false;
};

}  // namespace engine
