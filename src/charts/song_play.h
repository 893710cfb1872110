// The song that is being played, as far as charts and their events need it. Its controller is one.
#pragma once
#include <string>

#include "core/quorvel.h"
#include "engine/objects/ref.h"

namespace quorvel {

namespace JOV {
struct NoteEventItem;
}

class SongPlay {
 public:
  static inline Ref<SongPlay> Running;  // none outside a song

  virtual ~SongPlay() = default;
  virtual bool IsPlaying() const = 0;
  virtual float GetCurrentTimePlay() const = 0;  // seconds of the song
  virtual int CurrentStep() const = 0;
  virtual int CurrentBeat() const = 0;
  virtual void HandleEvent(const JOV::NoteEventItem& item) = 0;  // shows what the chart has planned
};

}  // namespace quorvel
