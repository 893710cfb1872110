/*
 * Finds the icon for a rating by name and shows it either as an animator state or as a picture
 * that punches when it changes. Callers can hide the result through UpdateVisibility, which sets
 * the same active state as a new rating does, so the later call wins.
 */
#include "hud/fc_rating_icon_controller.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "engine/objects/log.h"

namespace quorvel {

REGISTER(FCRatingIconController)

void FCRatingIconController::UpdateFCRatingIcon(const std::string& rating) {
  if (!fcRatingIcon) return;
  const auto found =
      std::find_if(defaultRatingIcons.rbegin(), defaultRatingIcons.rend(),  // the last one of a name counts
                   [&](auto& icon) { return icon.ratingName == rating; });
  fcRatingIcon->Owner().SetActive(found != defaultRatingIcons.rend());
  // The old picture stays in place, so UpdateVisibility can show it again.
  if (found == defaultRatingIcons.rend()) return LogError("No icon available for accuracy rating: " + rating);
  Show(*found);
}

void FCRatingIconController::Show(const FCRatingIconData& icon) {
  // Without an animator or a state name, the picture is used even if animation is wanted.
  const bool moves = icon.useAnimation && fcRatingAnimator && !icon.animationName.empty();
  if (fcRatingAnimator) fcRatingAnimator->SetOn(moves);
  if (moves)
    fcRatingAnimator->Play(icon.animationName);
  else if (fcRatingIcon->picture != icon.iconSprite)
    ChangeTo(icon.iconSprite);
}

void FCRatingIconController::ChangeTo(const PicturePtr& grade) {
  fcRatingIcon->picture = grade;
  // Ends a punch still under way, so that the next one starts from the resting scale.
  Tweens::Finish(fcRatingIcon);
  PunchScale(fcRatingIcon, {0.35f, 0.35f}, 0.4f, 8, 0.6f);
}

void FCRatingIconController::UpdateVisibility(bool showHud, bool twoPlayerMode) {
  if (fcRatingIcon) fcRatingIcon->Owner().SetActive(showHud && !twoPlayerMode && fcRatingIcon->picture);
}

}  // namespace quorvel
