// The screen "hold": how the player wants to hold the device before a song on a wide screen.
#pragma once
#include "engine/widgets/image.h"
#include "selection/songs/tapped_song.h"

namespace quorvel {

class SelectTapAreaControlMode : public AsksBeforeSong {
 public:
  void OnSelectControlMode(int mode);  // 1 to 4
  void SelectDirection(bool isRising);

 private:
  void Started() override;
  void Refresh() override;

  std::vector<Ref<Object>> chosenMarks;  // of each way
  std::vector<Ref<Object>> keys;         // of each way, a cap for each lane
  Ref<Object> falls, rises;              // the marks of the way of the notes

  FIELDS(SelectTapAreaControlMode, AsksBeforeSong, chosenMarks, keys, falls, rises)
};

}  // namespace quorvel
