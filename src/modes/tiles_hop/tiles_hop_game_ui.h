// What the screen shows of a ball's song beside what all songs show: three stars, which the way through the
// song brings.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel::TilesHop {

class TilesHopGameUI : public Component {
 public:
  void UpdateStarUI(int count);

 private:
  Ref<Object> star1, star2, star3;

  FIELDS(TilesHopGameUI, Component, star1, star2, star3)
};

}  // namespace quorvel::TilesHop
