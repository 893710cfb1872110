#include "stage/music_visuals.h"

#include <algorithm>

#include "engine/objects/clock.h"
#include "engine/objects/log.h"
#include "engine/objects/world.h"
#include "engine/sound/spectrum.h"
#include "stage/music_controller.h"

namespace quorvel {

REGISTER(AudioProcessor)
REGISTER(SpectrumEffects)
REGISTER(ColorFromVideo)

// ---- sound ----

void AudioProcessor::Frame() {
  auto clock = MusicController::Running;
  const Ref<AudioSource> heard = source                        ? source
                                 : clock && clock->musicPlayer ? clock->musicPlayer->GetAudioSource()
                                                               : nullptr;
  if (!heard || !heard->GetClip() || !heard->IsPlaying()) return;
  bands.resize(std::size_t(std::clamp(bandCount, 1, 1024)));
  Spectrum(*heard->GetClip(), heard->HeardTime(), bands);
  onSpectrum(bands);
  FindBeat(bands.front());
}

// Louder by half than it has been lately. Two strokes closer together than the fastest songs have are one.
void AudioProcessor::FindBeat(float bass) {
  constexpr float louder = 1.5f, silence = 0.01f, memory = 0.05f;
  constexpr double closest = 0.2;
  const double now = Time().now;
  if (bass > silence && bass > usualBass * louder && now - lastBeat > closest) {
    lastBeat = now;
    onBeat();
  }
  usualBass += (bass - usualBass) * memory;
}

void SpectrumEffects::Started() {
  auto processor = World::The().ActiveScene().InChildren<AudioProcessor>();
  if (!processor) return LogWarning(Owner().name + ": nothing here listens to the sound (AudioProcessor)");
  processor->onSpectrum.Add(this, [this](const std::vector<float>& bands) { Show(bands); });
}

// A fifth of the way each time, so that the row flows.
void SpectrumEffects::Show(const std::vector<float>& bands) {
  for (std::size_t i = 0; i < std::min(bands.size(), cubeList.size()); ++i) {
    if (!cubeList[i]) continue;
    const float now = cubeList[i]->scale.y;
    cubeList[i]->scale = {width, now + (bands[i] * height - now) * 0.2f};
  }
}

// ---- film ----

void ColorFromVideo::Frame() {
  if (!videoPlayer || !targetSpriteRenderer || next >= std::min(Colors.size(), ColorTimes.size())) return;
  if (videoPlayer->Time() > ColorTimes[next]) targetSpriteRenderer->color = Colors[next++];
}

}  // namespace quorvel
