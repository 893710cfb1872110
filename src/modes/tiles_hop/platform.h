// A platform of the road, with the arrow of its note. It lights up when the ball lands on it.
#pragma once
#include "engine/draw/sprite.h"
#include "engine/motion/animator.h"
#include "modes/tiles_hop/road_plan.h"

namespace quorvel::TilesHop {

class Platform : public Component {
 public:
  void Lay(const PlatformPlan& as, Vec2 at);
  void SetSprite(const PicturePtr& arrow, const MaterialPtr& dye);
  void SetSprite(int noteID);  // an arrow of its own
  void Sway(float songTime);   // one that moves comes to its lane as the ball does
  void Hit(bool perfect);
  void PlayFailEff();
  void Sink() { anim->SetTrigger("Sink"); }
  bool Touches(float ballX) const;
  Vec2 At() const { return {x_, Owner().position.y}; }  // where the ball finds it

  PlatformPlan plan;
  Ref<Tinted> body;                     // takes the colour of the theme
  std::vector<PicturePtr> noteSprites;  // arrows of its own, by lane

 private:
  Ref<Animator> anim;
  Ref<Sprite> sprite;  // the arrow
  Ref<Sprite> back;    // lies under it, as wide as the road
  float halfWidth = 1;
  float x_ = 0;

  FIELDS(Platform, Component, body, noteSprites, anim, sprite, back, halfWidth)
};

}  // namespace quorvel::TilesHop
