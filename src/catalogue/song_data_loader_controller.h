// Fetches newer catalogues while the title shows: that of the songs, then that of promoted ones. They stay on
// the device, so that the next start has them at once.
#pragma once
#include "catalogue/song_data.h"
#include "engine/objects/event.h"
#include "engine/objects/object.h"

namespace quorvel {

class SongDataLoaderController : public Component {
 public:
  static inline Ref<SongDataLoaderController> ins;
  static inline Event<> onDownloadedSongData;  // there are other songs now

  // What is to be had is there.
  bool isDownloadedSongData = false, isDownloadedSongDataAds = false;

 private:
  void Created() override;
  void Started() override {
    if (ins.Get() == this) Begin();  // a second one lives on for a frame
  }
  void Begin();
  Routine Load();
  Routine LoadSongs();
  Routine LoadAds();
  void Use(SongDataPtr catalogue);

  SongDataPtr next_;  // has come during a song, which goes on with the one that it began with

  FIELDS(SongDataLoaderController, Component)
};

}  // namespace quorvel
