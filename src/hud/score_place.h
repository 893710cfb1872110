// Where the score line stands: at the foot of the screen, unless the player has the targets there. Then it
// gives way to them, and stands smaller below the health bar.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class ScorePlace : public Component {
  void Created() override;
  void Frame() override;
  bool CoversTargets() const;

  Vec2 above;  // there, from the middle of the upper edge
  float size = 1;

  Vec3 foot_;
  bool isAbove_ = false;

  FIELDS(ScorePlace, Component, above, size)
};

}  // namespace quorvel
