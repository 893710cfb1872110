#include "screens/next_lamp.h"

#include "core/sounds/audio_manager2.h"
#include "engine/draw/label.h"
#include "stage/scenery.h"

namespace quorvel {

REGISTER(NextLamp)

void NextLamp::Light(float story) {
  harbour->Light(story);
  const float dark = 1 - story;
  for (auto& neighbour : neighbours) neighbour->color = {1 - 0.5f * dark, 1 - 0.53f * dark, 1 - 0.28f * dark};
}

void NextLamp::Show(const std::string& week, float story) {
  name->SetText(week);
  Light(0);
  Run(LightUp(story));
}

Routine NextLamp::LightUp(float story) {
  co_await Seconds(0.25f);
  AudioManager2::Instance().PlaySFX("unlock");
  Light(story);
  co_await Seconds(0.15f);
  way->SetActive(true);
}

}  // namespace quorvel
