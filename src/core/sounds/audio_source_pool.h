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
    Turn& turn = NextTurn(owner);
    turn.frame = Time().frame;
    return *turn.source;
  }

  // The one that has begun with this clip in the present frame.
  AudioSource* JustBegun(const ClipPtr& clip) const {
    for (const Turn& turn : turns_)
      if (turn.frame == Time().frame && turn.source->GetClip() == clip && turn.source->IsPlaying())
        return &*turn.source;
    return nullptr;
  }

  void StopAll() {
    for (const Turn& turn : turns_) turn.source->Stop();
  }
  void SetVolume(float volume) {
    for (const Turn& turn : turns_) turn.source->SetVolume(volume);
  }

 private:
  struct Turn {
    Ref<AudioSource> source;
    std::uint64_t frame = 0;  // in which it began
  };

  Turn& NextTurn(Object& owner) {
    for (Turn& turn : turns_)
      if (!turn.source->IsPlaying()) return turn;
    if (std::ssize(turns_) < max || turns_.empty())
      return turns_.emplace_back(Ref<AudioSource>(owner.Add<AudioSource>()));
    turns_.front().source->Stop();
    return turns_.front();
  }

  std::vector<Turn> turns_;
};

}  // namespace quorvel
