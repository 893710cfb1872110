// What overlays show while nobody knows how long something takes.
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "core/texts/text_utils.h"
#include "engine/objects/random.h"

namespace quorvel {

// A percentage that creeps towards 99 by itself; only the end makes it 100.
struct LoadingProgress {
  int percent = 0;

  void Creep() {
    constexpr int steps[] = {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 2, 3, 4, 5};
    if (percent <= 98) percent = std::min(percent + steps[Dice().Int(0, std::size(steps))], 99);
  }
  std::string Text() const { return TextUtils::FormatPercent(percent); }
};

// One of them by chance, except that the last one is kept back unless there is no other.
template <class T>
const T& PickButLast(const std::vector<T>& all) {
  return all[Dice().Int(0, int(all.size()) - 1)];
}

}  // namespace quorvel
