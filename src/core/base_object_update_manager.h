// Things that a manager looks at in each frame: they put themselves on its list, and take themselves off.
#pragma once
#include <algorithm>
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/ref.h"

namespace quorvel {

template <class T>
class BaseObjectUpdateManager {
 public:
  void AddObject(Ref<T> item) {
    if (std::ranges::find(objects, item) == objects.end()) objects.push_back(item);
  }
  void RemoveObject(Ref<T> item) { std::erase(objects, item); }

 protected:
  std::vector<Ref<T>> objects;
};

}  // namespace quorvel
