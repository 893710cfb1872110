// Songs that could follow the one just sung: the next one, and others that are like it.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class RecommendedSongs : public Component {
  void Created() override;

  Ref<Object> songPrefab;

  FIELDS(RecommendedSongs, Component, songPrefab)
};

}  // namespace quorvel
