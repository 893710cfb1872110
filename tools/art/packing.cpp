#include "packing.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace art {
namespace {

constexpr int gap = 2;

Layout PackInto(int width, const std::vector<Box>& sizes, const std::vector<std::size_t>& order) {
  Layout layout{width, 0, sizes};
  int x = gap, y = gap, shelf = 0;
  for (std::size_t index : order) {
    Box& place = layout.places[index];
    if (x + place.width + gap > width) {
      x = gap;
      y += shelf + gap;
      shelf = 0;
    }
    place.x = x;
    place.y = y;
    x += place.width + gap;
    shelf = std::max(shelf, place.height);
  }
  layout.height = y + shelf + gap;
  return layout;
}

}  // namespace

Layout Pack(const std::vector<Box>& sizes) {
  std::vector<std::size_t> order(sizes.size());
  std::iota(order.begin(), order.end(), 0);
  std::stable_sort(order.begin(), order.end(),
                   [&](std::size_t a, std::size_t b) { return sizes[a].height > sizes[b].height; });

  int widest = 0;
  for (const Box& size : sizes) widest = std::max(widest, size.width + 2 * gap);

  // Of all widths up to what every graphics chip can hold, the one that needs the least room.
  constexpr int largest = 4096, step = 64;
  Layout best;
  double least = INFINITY;
  for (int width = (widest + step - 1) / step * step; width <= std::max(largest, widest + step);
       width += step) {
    Layout layout = PackInto(width, sizes, order);
    double longer = std::max(layout.width, layout.height);
    double cost = double(layout.width) * layout.height + longer * longer * .2;  // rather square than long
    if (cost >= least) continue;
    least = cost;
    best = std::move(layout);
  }
  return best;
}

}  // namespace art
