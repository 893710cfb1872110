#include "screens/next_lamp.h"

#include "core/sounds/audio_manager2.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"

namespace quorvel {

REGISTER(NextLamp)

void NextLamp::Show(const std::string& week) {
  name->SetText(week);
  LieDark();
  Run(LightUp());
}

void NextLamp::LieDark() {
  for (auto* pose : {"unlit1", "unlit2", "unlit4", "moonless"}) harbour->Blend(pose, 1);
  Light(0);
}

// As "Salt and Sparks" finds them.
void NextLamp::Light(float lamps) {
  harbour->Blend("unlit3", 1 - lamps);
  harbour->color = {0.65f + 0.2f * lamps, 0.6f + 0.2f * lamps, 0.8f + 0.1f * lamps};
}

Routine NextLamp::LightUp() {
  co_await Seconds(0.9f);
  AudioManager2::Instance().PlaySFX("unlock");
  co_await Done(Change(this, 0.f, 1.f, 0.6f, [this](float lamps) { Light(lamps); }));
  way->SetActive(true);
}

}  // namespace quorvel
