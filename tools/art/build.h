// The whole way from a drawing to what the game loads.
#pragma once
#include <string>

namespace art {

struct Order {
  std::string
      drawing;         // the SVG; a rig beside it (`<drawing>.rig.json`) gives it poses, clips and head icons
  std::string output;  // path of the results without their endings
  std::string shared;  // folder of what all drawings share: defs.svg and sets of clips
};

void Build(const Order& order);

}  // namespace art
