// Values over time: keys, with an ease from each to the next.
#pragma once
#include <vector>

#include "engine/motion/channel.h"
#include "engine/motion/ease.h"

namespace engine {

class Track {
 public:
  struct Key {
    float time;
    Numbers value;
    Ease ease = Ease::linear;
  };
  std::vector<Key> keys;  // by time

  Numbers At(float time) const;  // before the first key and after the last it stands still
};

}  // namespace engine
