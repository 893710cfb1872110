// How much of a part's picture is worth keeping: a smooth sky needs few pixels, an empty corner none.
#pragma once
#include <vector>

#include "part.h"

namespace art {

// A rectangle of a part's picture. A rim continues the picture where it is enlarged or has neighbours, so
// that no seam shows.
struct Piece {
  Box area;        // in the part's own pixels
  int shrink = 1;  // so many of them, along each side, share one that is kept
  int rim = 0;     // in kept pixels
  Surface picture;
};

Piece Whole(const Surface& picture);  // as it is

// A part is one piece, or, if it belongs to a figure and much can be left out, tiles that lie side by side.
std::vector<Piece> Pieces(const Part& part, bool mayTile);

// Draws a piece that lies at this place of the atlas (without its rim) back to where it was.
void PutBack(const Surface& atlas, Point place, const Box& area, int shrink, Surface& picture);

}  // namespace art
