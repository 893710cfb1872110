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

  // Songs never change under a list or a song. Whoever hears that there are new ones still shows the last
  // ones, and says when they may go. A catalogue without new songs waits for the next scene.
  static inline Event<> onDownloadedSongData;
  void Offer(SongDataPtr catalogue);
  void UseNewer();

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
  void Use();

  SongDataPtr newer_;  // waits until nobody needs the last one

  FIELDS(SongDataLoaderController, Component)
};

}  // namespace quorvel
