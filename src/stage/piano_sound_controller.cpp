#include "stage/piano_sound_controller.h"

#include <algorithm>
#include <cmath>

#include "charts/note.h"
#include "core/values/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/motion/tween.h"
#include "engine/objects/log.h"
#include "stage/sound_font_data.h"

namespace quorvel {

REGISTER(PianoSoundController)

// A single note of a voice that a template carries along. Nothing plays it by itself.
class PianoData : public Component {
 public:
  Ref<Object> data;
  SFZItem sfzItem;

  FIELDS(PianoData, Component, data, sfzItem)
};
REGISTER(PianoData)

float PianoSoundController::PitchOf(int keysAbove) {
  const int distance = std::abs(keysAbove), folded = distance == 0 ? 0 : (distance - 1) % 12 + 1;
  return std::exp2(float(keysAbove < 0 ? -folded : folded) / 12);
}

void PianoSoundController::Created() {
  SingletonComponent::Created();
  sources_.max = 16;  // quick hands sound many notes
}

static float Semitones(int count) { return std::exp2(float(count) / 12); }

void PianoSoundController::PlaySound(const BoxBaseData& note, const SoundFontData* voice, int lane) {
  if (voice) return PlaySoundFont(note, *voice);
  const auto at = std::size_t(lane);
  if (at >= customInstruments.size() || !customInstruments[at]) return;
  Sound({.clip = customInstruments[at],
         .pitch = Semitones(note.midi - InstOffsets[at % InstOffsets.size()]),
         .length = note.length});
}

void PianoSoundController::SetInstOffsets(const std::vector<int>& to) {
  InstOffsets = to.size() == defaultInstOffsets.size() ? to : defaultInstOffsets;
}

ClipPtr PianoSoundController::Instrument1() { return Assets::Load<Clip>("Audio/instrument"); }

void PianoSoundController::playSound(int noteId, float length, float volume) {
  pianoVolume = volume;
  PlayPianoNote(noteId, length, false);
}

// Keys that no piano has sound on another instrument.
void PianoSoundController::PlayPianoNote(int noteId, float length, bool softer) {
  const bool isOnPiano = START_INDEX_NOTE <= noteId && noteId <= END_INDEX_NOTE;
  if (!isOnPiano) LogWarning("PLAY UNWANT NOTE ID " + std::to_string(noteId));
  const int ownKey = 105;  // of the other one
  Sound({.clip = isOnPiano ? Assets::Load<Clip>("Audio/piano/" + std::to_string(noteId)) : Instrument1(),
         .pitch = isOnPiano ? 1 : Semitones(noteId - ownKey),
         .length = length,
         .volume = pianoVolume - (softer ? 0.4f : 0)});
}

void PianoSoundController::PlaySoundFont(const BoxBaseData& note, const SoundFontData& voice, double after) {
  const int key = note.midi + voice.offsetKey;
  const SFZItem* region = voice.FindItem(key);
  if (!region) return;
  const auto seconds = [&](int sample) { return double(sample) / voice.soundSampleRate; };
  const Tone tone{.clip = voice.SfzClip,
                  .from = seconds(region->offset),
                  .loopFrom = seconds(std::max(region->loop_start, region->offset)),
                  .loopTo = seconds(region->loop_end > 0 ? region->loop_end : region->end),
                  .pitch = PitchOf(key - region->EffectiveKey()),
                  .length = note.length > 0.01f ? note.length : minLength};
  if (after > 0)
    After(float(after), [this, tone] { Sound(tone); });
  else
    Sound(tone);
}

void PianoSoundController::Sound(const Tone& tone) {
  const Ref<AudioSource> source = sources_.Get(Owner());
  Tweens::Stop(source);  // the end of the tone that it had before
  source->SetClip(tone.clip);
  source->SetPitch(tone.pitch);
  source->SetVolume(SettingController::CurrentVolume * tone.volume);
  source->SetLoop(tone.loopTo > 0, tone.loopFrom, tone.loopTo);
  source->SetTime(tone.from);
  source->Play();
  Sequence(source)
      .Wait(tone.length)
      .Then(Change(source, source->Volume(), 0, minLength,
                   [source](float volume) { source->SetVolume(volume); }))
      .Call([source] { source->Stop(); });
}

void PianoSoundController::StopSound() {
  StopRoutines();
  sources_.StopAll();
}

}  // namespace quorvel
