#include "modes/tiles_hop/platform.h"

#include <cmath>

#include "charts/lanes.h"
#include "engine/motion/tween.h"

namespace quorvel::TilesHop {

REGISTER(Platform)

void Platform::Lay(const PlatformPlan& as, Vec2 at) {
  plan = as;
  x_ = at.x;
  Owner().position = at;
  Tweens::Stop(back);
  back->color.a = 0;
  anim->ResetTrigger("Hit");
  anim->ResetTrigger("Perfect");
  anim->SetTrigger("Spawn");
}

void Platform::SetSprite(const PicturePtr& arrow, const MaterialPtr& dye) {
  sprite->picture = arrow;
  sprite->material = dye;
}

void Platform::SetSprite(int noteID) {
  const auto lane = std::size_t(Lanes::Of(noteID));
  SetSprite(lane < noteSprites.size() ? noteSprites[lane] : nullptr, nullptr);
}

void Platform::Sway(float songTime) {
  constexpr float reach = 0.9f, swingsPerSecond = 0.6f;
  const float left = std::max(plan.timePlay - songTime, 0.f);
  if (plan.isMoving) Owner().position.x = x_ + reach * std::sin(Radians(360 * left * swingsPerSecond));
}

void Platform::Hit(bool perfect) {
  anim->SetTrigger("Hit");
  if (perfect) anim->SetTrigger("Perfect");
}

void Platform::PlayFailEff() {
  back->Owner().position.x = -Owner().position.x;
  Tweens::Stop(back);
  FadeTo(back, 1, 0.1f).ThereAndBack(3);
}

bool Platform::Touches(float ballX) const {
  constexpr float ballRadius = 0.5f;
  return std::abs(ballX - x_) <= halfWidth + ballRadius;
}

}  // namespace quorvel::TilesHop
