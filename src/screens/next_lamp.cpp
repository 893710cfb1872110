#include "screens/next_lamp.h"

#include "core/sounds/audio_manager2.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(NextLamp)

void NextLamp::Show(const std::string& week) {
  name->SetText(week);
  Darken(1);
  Run(LightUp());
}

void NextLamp::Darken(float dark) {
  harbour->Blend("bad", dark);
  harbour->color = {1 - 0.5f * dark, 1 - 0.5f * dark, 1 - 0.35f * dark};
}

Routine NextLamp::LightUp() {
  co_await Seconds(0.9f);
  AudioManager2::Instance().PlaySFX("unlock");
  co_await Done(Change(this, 1.f, 0.f, 1.1f, [this](float dark) { Darken(dark); }));
  way->SetActive(true);
}

}  // namespace quorvel
