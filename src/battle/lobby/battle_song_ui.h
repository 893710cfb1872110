// A song of the list "training": a tap sings it against a bot, and nothing is at stake.
#pragma once
#include "selection/songs/song_ui.h"

namespace quorvel {

class BattleSongUI : public SongUI {
 public:
  void SetInfo(const SongPtr& of) override;

 private:
  void StartPlay(const TappedSong& tapped) override;

  FIELDS(BattleSongUI, SongUI)
};

}  // namespace quorvel
