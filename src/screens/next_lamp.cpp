#include "screens/next_lamp.h"

#include "core/sounds/audio_manager2.h"
#include "engine/draw/label.h"
#include "stage/scenery.h"

namespace quorvel {

REGISTER(NextLamp)

void NextLamp::Light(float story) { harbour->Light(story); }

void NextLamp::Show(const std::string& week, float story) {
  name->SetText(week);
  Light(0);
  Run(LightUp(story));
}

Routine NextLamp::LightUp(float story) {
  co_await Seconds(0.9f);
  AudioManager2::Instance().PlaySFX("unlock");
  Light(story);
  co_await Seconds(0.6f);
  way->SetActive(true);
}

}  // namespace quorvel
