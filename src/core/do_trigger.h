// Something that a screen or a stage does when its moment has come: sounds, animations, calls of others.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

class DoTrigger : public Component {
 public:
  virtual void Trigger() {}

  FIELDS(DoTrigger, Component)
};

}  // namespace quorvel
