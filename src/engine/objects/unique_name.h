// Records that a list holds once: two offers under one name would be counted as one. Of those that people
// write, the first one counts, and the others are faults.
//
//   static const UniqueName offers(&ShopItemData::Class, "productId");
#pragma once
#include <string_view>

namespace engine {

class ClassInfo;

struct UniqueName {
  UniqueName(ClassInfo& (*info)(), std::string_view field);  // of this class and those that derive from it
};

}  // namespace engine
