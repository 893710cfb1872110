// The last entry of a song list: a tap on it brings more songs.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

class LoadMoreSong : public Component {
 public:
  Event<> LoadMoreSongEvent;
  void LoadMoreSongCallback() { LoadMoreSongEvent(); }

  FIELDS(LoadMoreSong, Component, LoadMoreSongEvent)
};

}  // namespace quorvel
