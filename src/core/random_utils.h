// Chance among several things. The dice are the game's own, unless somebody brings others.
#pragma once
#include <algorithm>
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/random.h"

namespace quorvel {

class RandomUtils {
 public:
  template <class T>
  static void Shuffle(std::vector<T>& list, Random& dice = Dice()) {
    for (int rest = int(list.size()); rest > 1; --rest)
      std::swap(list[std::size_t(dice.Int(0, rest))], list[std::size_t(rest - 1)]);
  }
  template <class T>
  static std::vector<T> TakeRandom(std::vector<T> items, std::size_t count, Random& dice = Dice()) {
    Shuffle(items, dice);
    items.resize(std::min(count, items.size()));
    return items;
  }
  template <class T>
  static std::vector<T> SomeOrAll(const std::vector<T>& items, int count) {  // below 1: all, in their order
    return count < 1 ? items : TakeRandom(items, std::size_t(count));
  }
  template <class T>
  static const T& PickRandom(const std::vector<T>& items, Random& dice = Dice()) {  // there must be one
    return items.at(std::size_t(dice.Int(0, int(items.size()))));
  }
};

}  // namespace quorvel
