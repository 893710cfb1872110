// What a list of looks is about, and how one of them is shown outside a song. It stands beside the
// CharacterSelect that shows them.
#pragma once
#include "content/look_kinds.h"
#include "engine/objects/object.h"

namespace quorvel {

class BaseObjectListController : public Component {
 public:
  Look look{};
  const LookKind& Kind() const { return LookKind::Of(look); }
  virtual void SetupPreviewObject(Object& /*look*/) {}

  FIELDS(BaseObjectListController, Component, look)
};

}  // namespace quorvel
