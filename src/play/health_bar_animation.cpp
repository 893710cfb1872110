#include "play/health_bar_animation.h"

#include "play/game_controller.h"
#include "play/health_bar.h"

namespace quorvel {

REGISTER(HealthBarAnimation)

// It follows the bar as it is seen, which moves more gently than the health does.
void HealthBarAnimation::Frame() {
  auto game = GameController::THIS;
  if (!animator || !game || !game->isPlaying() || !game->healthBar || !game->healthBar->iconSlider) return;
  const float value = game->healthBar->iconSlider->Value();
  const bool isNews =
      !shownValue || (value > *shownValue && runWhenIncrease) || (value < *shownValue && runWhenDescrease);
  if (!isNews) return;
  shownValue = value;
  animator->PlayFrom(animationName, isReverse ? 1 - value : value);
  animator->speed = 0;
}

}  // namespace quorvel
