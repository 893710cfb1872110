// The play that a song clock runs for. Its controller is one.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/ref.h"

namespace quorvel {

class MapData;

class SongClockOwner {
 public:
  virtual ~SongClockOwner() = default;
  virtual Ref<MapData> CurrentMap() const = 0;  // the stage
  virtual void SkipTime(float seconds) = 0;     // forward in the song, notes and all
  virtual void startGame(int mode) = 0;         // 1: its music can be played now
  virtual void OnDownloadSongFail() = 0;        // it cannot
};

}  // namespace quorvel
