#include "stage/scenery.h"

#include <algorithm>

#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(Scenery, Feel)

void Scenery::Tick(int) { figure->Play("Beat"); }

void Scenery::Feel(float mood) {
  Tweens::Stop(this);
  Change(this, mood_, mood, turnTime, [this](float now) { Show(now); }).With(Ease::inOutSine);
}

void Scenery::Show(float mood) {
  mood_ = mood;
  figure->Blend("good", std::max(mood, 0.f));
  figure->Blend("bad", std::max(-mood, 0.f));
}

}  // namespace quorvel
