// What a manager updates in every frame: things put themselves on its list and take themselves off.
#pragma once
#include <algorithm>

#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

template <class T>
class BaseObjectUpdateManager : public Component {
 public:
  void AddObject(Ref<T> item) {
    if (std::ranges::find(objects, item) == objects.end()) objects.push_back(item);
  }
  void RemoveObject(Ref<T> item) { std::erase(objects, item); }

 protected:
  std::vector<Ref<T>> objects;
};

}  // namespace quorvel
