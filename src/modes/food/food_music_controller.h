// The song clock of a food run: of each song it plays one piece, which begins with a turn of the opponent.
#pragma once
#include "stage/music_controller.h"

namespace quorvel {

class FoodMusicController : public MusicController {
 public:
  bool Init(const Play& play, Ref<SongClockOwner> owner) override;

 private:
  void OnMusicLoaded() override;

  FIELDS(FoodMusicController, MusicController)
};

}  // namespace quorvel
