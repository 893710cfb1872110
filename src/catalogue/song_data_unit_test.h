// Put into a scene, this checks that the stage and the charts of every song came with the game.
#pragma once
#include "catalogue/song_data.h"

namespace quorvel {

class SongDataUnitTest : public Component {
 public:
  SongDataPtr songData;

  FIELDS(SongDataUnitTest, Component, songData)

 protected:
  void Started() override;
};

}  // namespace quorvel
