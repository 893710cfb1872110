// The lists of what songs show around their notes, in one file for tools that go through all of them. The
// game itself loads each by its path (look_kinds.h).
#pragma once
#include "content/custom_object_resource.h"

namespace quorvel {

struct CustomObjectCollectionManager : Asset, Record {
  std::shared_ptr<BaseCustomObjectCollection> healthbarsCollection, touchEffectsCollection,
      comboTextCollection, countdownStartGameCollection;

  FIELDS(CustomObjectCollectionManager, Record, healthbarsCollection, touchEffectsCollection,
         comboTextCollection, countdownStartGameCollection)
};

}  // namespace quorvel
