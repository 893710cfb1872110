// Finds room for many pictures in one.
#pragma once
#include <vector>

#include "surface.h"

namespace art {

struct Layout {
  int width = 0, height = 0;
  std::vector<Box> places;  // in the order of the sizes given
};

// The largest first, a little apart so that no picture bleeds into its neighbour.
Layout Pack(const std::vector<Box>& sizes);

}  // namespace art
