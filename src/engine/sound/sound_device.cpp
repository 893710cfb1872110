#include "engine/sound/sound_device.h"

#include <SDL.h>

#include <dlfcn.h>

#include <algorithm>
#include <cctype>
#include <utility>

#include "engine/objects/log.h"

namespace engine {

namespace {

constexpr int blockFrames = 512;
constexpr double latency = 0.02;  // of a block of that size, on usual systems

std::string DefaultDevice() {
  char* name = nullptr;
  SDL_AudioSpec spec;
  if (SDL_GetDefaultAudioInfo(&name, &spec, 0) != 0 || !name) return {};
  std::string result = name;
  SDL_free(name);
  return result;
}

// Systems don't tell how a device is connected, but the names of wireless ones do.
bool SoundsWireless(std::string name) {
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
  return name.find("bluetooth") != name.npos || name.find("bluez") != name.npos;
}

void Fill(void* mixer, Uint8* stream, int bytes) {
  static_cast<Mixer*>(mixer)->Serve(reinterpret_cast<float*>(stream), bytes / int(2 * sizeof(float)));
}

// ALSA writes a dozen lines to the terminal whenever it finds no device, and it is asked every second. What
// matters of them reaches us as an error.
void Ignore(const char*, int, const char*, int, const char*, ...) {}
void SilenceAlsa() {
  void* const alsa = dlopen("libasound.so.2", RTLD_LAZY);
  void* const listen = alsa ? dlsym(alsa, "snd_lib_error_set_handler") : nullptr;
  if (listen) reinterpret_cast<int (*)(decltype(&Ignore))>(listen)(Ignore);
}

}  // namespace

SoundDevice::SoundDevice(Mixer& mixer) : mixer_(mixer) {
  SilenceAlsa();
  Open();
}

SoundDevice::~SoundDevice() {
  Close();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void SoundDevice::Open() {
  if (!SDL_WasInit(SDL_INIT_AUDIO) && SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
    return FallSilent(SDL_GetError());
  default_ = DefaultDevice();
  SDL_AudioSpec wanted{};
  wanted.freq = Clip::rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = blockFrames;
  wanted.callback = Fill;
  wanted.userdata = &mixer_;
  device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!device_) return FallSilent(SDL_GetError());
  isSilent_ = false;
  const std::string name = default_.empty() ? "sound device" : default_;
  mixer_.SetOutput({name, latency, SoundsWireless(name)});
  SDL_PauseAudioDevice(device_, 0);
}

void SoundDevice::FallSilent(const std::string& reason) {
  if (std::exchange(isSilent_, true)) return;  // said already, and nothing has changed
  LogWarning("no sound device, the game stays silent until there is one: " + reason);
  mixer_.SetOutput({});
}

void SoundDevice::Close() {
  if (device_) SDL_CloseAudioDevice(device_);
  device_ = 0;
}

void SoundDevice::Frame(float seconds) {
  sinceCheck_ += seconds;
  const bool lost = device_ && SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_STOPPED;
  if (!lost && sinceCheck_ < 1) return;
  sinceCheck_ = 0;
  if (device_ && !lost && DefaultDevice() == default_) return;  // one that was busy may be free by now
  Close();
  Open();
}

}  // namespace engine
