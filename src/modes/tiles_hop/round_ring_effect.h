// A ring that spreads over the road where the ball has landed.
#pragma once
#include "core/object_pool.h"
#include "engine/draw/sprite.h"

namespace quorvel::TilesHop {

class RoundRingEffect : public PoolItemComponent {
 public:
  void Init(const Color& color);

 private:
  void Frame() override;

  Ref<Sprite> ring;
  float time = 3;
  float passed_ = 0;

  FIELDS(RoundRingEffect, PoolItemComponent, ring, time)
};

}  // namespace quorvel::TilesHop
