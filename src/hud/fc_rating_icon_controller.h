// The grade beside the score line: how well it goes, in one letter.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/animator.h"
#include "engine/widgets/image.h"

namespace quorvel {

struct FCRatingIconData : Record {
  std::string ratingName;  // "S+"
  PicturePtr iconSprite;
  std::string animationName;  // a state of the animator, in place of the picture
  bool useAnimation = false;

  FIELDS(FCRatingIconData, Record, ratingName, iconSprite, animationName, useAnimation)
};

class FCRatingIconController : public Component {
 public:
  void UpdateFCRatingIcon(const std::string& rating);
  void UpdateVisibility(bool showHud, bool twoPlayerMode);
  PicturePtr GetCurrentSprite() const { return fcRatingIcon ? fcRatingIcon->picture : nullptr; }
  bool IsIconActive() const { return fcRatingIcon && fcRatingIcon->Owner().IsActiveInScene(); }

 private:
  void Show(const FCRatingIconData& icon);
  void ChangeTo(const PicturePtr& grade);

  Ref<Image> fcRatingIcon;
  Ref<Animator> fcRatingAnimator;
  std::vector<FCRatingIconData> defaultRatingIcons;

  FIELDS(FCRatingIconController, Component, fcRatingIcon, fcRatingAnimator, defaultRatingIcons)
};

}  // namespace quorvel
