// When something is there at all: some objects exist only on wide screens, or only for testers.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class BaseObjectEnableCondition : public Component {
 public:
  virtual bool IsEnabled() const = 0;

  FIELDS(BaseObjectEnableCondition, Component)
};

}  // namespace quorvel
