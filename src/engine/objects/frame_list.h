// The components that take part in frames: by the order of their classes, then by activation.
#pragma once
#include <map>

#include "component.h"

namespace engine {

class FrameList {
 public:
  void Add(Component& component);  // joins in the next frame
  void Remove(Component& component);

  void Admit();  // calls Started where it is due; those waiting now take part
  void CloseGaps();

  // Calls may add and remove components. Those removed are skipped, those added wait for Admit.
  template <class Call>
  void ForEach(Call call) const {
    for (auto& [order, row] : rows_)
      for (std::size_t i = 0; i < row.size(); ++i)
        if (Component* component = row[i]) call(*component);
  }

 private:
  std::map<int, std::vector<Component*>> rows_;
  std::vector<Ref<Component>> waiting_;
  bool hasGaps_ = false;
};

}  // namespace engine
