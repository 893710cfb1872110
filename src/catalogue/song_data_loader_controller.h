// Fetches a newer catalogue while the title shows. No scene carries one yet, so nobody waits for it.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class SongDataLoaderController : public Component {
 public:
  static inline Ref<SongDataLoaderController> ins;

  bool isDownloadedSongData = false;  // or given up

 private:
  void Created() override { ins = this; }

  FIELDS(SongDataLoaderController, Component)
};

}  // namespace quorvel
