#include "modes/tiles_hop/round_ring_effect.h"

#include "engine/motion/ease.h"
#include "engine/objects/clock.h"

namespace quorvel::TilesHop {

REGISTER(RoundRingEffect)

void RoundRingEffect::Init(const Color& color) {
  ring->color = color;
  passed_ = 0;
  Owner().scale = {};
}

void RoundRingEffect::Frame() {
  constexpr float widest = 7;
  passed_ += Time().step;
  if (passed_ > time) return pool->ReturnAndSetActive(Owner(), false);
  const float part = Eased(Ease::standard, passed_ / time);
  Owner().scale = {widest * part, widest * part};
  ring->color.a = 1 - part;
}

}  // namespace quorvel::TilesHop
