#include "stage/small_effects.h"

#include "core/sounds/audio_manager2.h"
#include "engine/motion/particles.h"
#include "engine/objects/clock.h"

namespace quorvel {

REGISTER(PlayOnEnable)
REGISTER(ECdestroyMe)

void PlayOnEnable::Enabled() {
  if (auto sparks = Owner().Get<Particles>()) sparks->Play();
  if (!soundFx.empty()) AudioManager2::Instance().PlaySFX(soundFx);
}

void ECdestroyMe::Frame() {
  elapsed += Time().step;
  if (deathtimer <= elapsed) Owner().Destroy();
}

}  // namespace quorvel
