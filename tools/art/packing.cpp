#include "packing.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace art {
namespace {

constexpr int gap = 2;
constexpr int grid = 4;  // all pictures begin on it, so that smaller copies of the atlas keep them apart, too

int OnGrid(int length) { return (length + grid - 1) / grid * grid; }

// The lower outline of what is packed: each step reaches from its x to that of the next one.
class Outline {
 public:
  explicit Outline(int width) : width_(width), steps_{{grid, grid}} {}

  // Takes the highest place that is free, of equal ones the leftmost.
  void Place(Box& box) {
    int width = OnGrid(box.width + gap), height = OnGrid(box.height + gap);
    std::size_t best = steps_.size();
    int top = 0;
    for (std::size_t i = 0; i < steps_.size() && steps_[i].x + width <= width_; ++i) {
      int free = FreeBelow(i, steps_[i].x + width);
      if (best < steps_.size() && free >= top) continue;
      best = i;
      top = free;
    }
    box.x = steps_[best].x;
    box.y = top;
    Cover(best, box.x + width, top + height);
  }

  int Lowest() const { return std::ranges::max_element(steps_, {}, &Step::y)->y; }

 private:
  struct Step {
    int x, y;
  };

  int FreeBelow(std::size_t first, int right) const {
    int free = 0;
    for (std::size_t i = first; i < steps_.size() && steps_[i].x < right; ++i)
      free = std::max(free, steps_[i].y);
    return free;
  }

  void Cover(std::size_t first, int right, int bottom) {
    std::size_t end = first;
    while (end < steps_.size() && steps_[end].x < right) ++end;
    Step rest{right, steps_[end - 1].y};
    bool isCut = right < (end < steps_.size() ? steps_[end].x : width_);
    steps_.erase(steps_.begin() + long(first) + 1, steps_.begin() + long(end));
    steps_[first].y = bottom;
    if (isCut) steps_.insert(steps_.begin() + long(first) + 1, rest);
  }

  int width_;
  std::vector<Step> steps_;
};

Layout PackInto(int width, const std::vector<Box>& sizes, const std::vector<std::size_t>& order) {
  Layout layout{width, 0, sizes};
  Outline outline(width);
  for (std::size_t index : order) outline.Place(layout.places[index]);
  layout.height = outline.Lowest();
  return layout;
}

}  // namespace

Layout Pack(const std::vector<Box>& sizes) {
  std::vector<std::size_t> order(sizes.size());
  std::iota(order.begin(), order.end(), 0);
  std::stable_sort(order.begin(), order.end(),
                   [&](std::size_t a, std::size_t b) { return sizes[a].height > sizes[b].height; });

  int widest = 0;
  for (const Box& size : sizes) widest = std::max(widest, OnGrid(size.width + gap) + grid);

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
