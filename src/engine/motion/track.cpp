/*
 * Blends the two keys around a time, found by binary search, so `keys` must be sorted.
 */
#include "track.h"

#include <algorithm>

namespace engine {

Numbers Track::At(float time) const {
  auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (next == keys.begin()) return next == keys.end() ? Numbers{} : next->value;
  const Key& from = *std::prev(next);
  if (next == keys.end()) return from.value;
  // `next` lies strictly later than `time`, so the divisor is above zero.
  float part = Eased(from.ease, (time - from.time) / (next->time - from.time));
  Numbers mixed;
  for (std::size_t i = 0; i < mixed.size(); ++i)
    mixed[i] = from.value[i] + (next->value[i] - from.value[i]) * part;
  return mixed;
}

}  // namespace engine
