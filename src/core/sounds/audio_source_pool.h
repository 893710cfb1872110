// Audio sources that take turns, for short sounds of which several are heard at once.
#pragma once
#include <vector>

#include "core/quorvel.h"
#include "engine/sound/audio_source.h"

namespace quorvel {

class AudioSourcePool {
 public:
  int max = 6;

  // A free one; a new one while there are few; else the first one, whose sound is cut off.
  AudioSource& Get(Object& owner) {
    for (auto& source : sources_)
      if (!source->IsPlaying()) return *source;
    if (std::ssize(sources_) < max || sources_.empty())
      return *sources_.emplace_back(owner.Add<AudioSource>());
    sources_.front()->Stop();
    return *sources_.front();
  }

  void StopAll() {
    for (auto& source : sources_) source->Stop();
  }
  void SetVolume(float volume) {
    for (auto& source : sources_) source->SetVolume(volume);
  }

 private:
  std::vector<Ref<AudioSource>> sources_;
};

}  // namespace quorvel
