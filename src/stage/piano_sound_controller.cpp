#include "stage/piano_sound_controller.h"

#include <cmath>

#include "charts/note.h"
#include "core/values/setting_controller.h"
#include "engine/motion/tween.h"
#include "engine/sound/mixer.h"
#include "stage/music_player.h"
#include "stage/sound_font_data.h"

namespace quorvel {

REGISTER(PianoSoundController)

float PianoSoundController::PitchOf(int keysAbove) {
  const int distance = std::abs(keysAbove), folded = distance == 0 ? 0 : (distance - 1) % 12 + 1;
  return std::exp2(float(keysAbove < 0 ? -folded : folded) / 12);
}

void PianoSoundController::PlaySoundFont(const BoxBaseData& note, const SoundFontData& voice) {
  const int key = note.midi + voice.offsetKey;
  const SFZItem* region = voice.FindItem(key);
  if (!region) return;
  const auto seconds = [](int sample) { return double(sample) / Clip::rate; };
  Run(Sound({.clip = voice.SfzClip,
             .from = seconds(region->offset),
             .loopFrom = seconds(region->loop_start),
             .loopTo = seconds(region->loop_end > 0 ? region->loop_end : region->end),
             .pitch = PitchOf(key - region->EffectiveKey()),
             .length = note.length > 0.01f ? note.length : minLength}));
}

Routine PianoSoundController::Sound(Tone tone) {
  co_await Seconds(MusicPlayer::SoundDelay() - float(Mixer::The().Output().latency));
  Ref<AudioSource> source = sources_.Get(Owner());
  source->SetClip(tone.clip);
  source->SetPitch(tone.pitch);
  source->SetVolume(SettingController::CurrentVolume);
  source->SetLoop(true, tone.loopFrom, tone.loopTo);
  source->SetTime(tone.from);
  source->Play();
  co_await Seconds(tone.length);
  co_await Done(
      Change(source, source->Volume(), 0, minLength, [source](float volume) { source->SetVolume(volume); }));
  source->Stop();
}

void PianoSoundController::StopSound() {
  StopRoutines();
  sources_.StopAll();
}

}  // namespace quorvel
