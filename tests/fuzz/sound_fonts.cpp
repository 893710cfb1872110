// Any text as the notes of a singer's voice, which then sings all keys.
#include <stdexcept>

#include "engine/objects/log.h"
#include "engine/objects/world.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/mixer.h"
#include "stage/piano_sound_controller.h"
#include "stage/sound_font_data.h"

using namespace quorvel;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  // A tenth of a second of zeroed samples, made once, since the input describes the notes and not
  // the sound.
  static const auto clip = std::make_shared<Clip>(std::vector<std::int16_t>(Clip::rate / 10));
  LogCapture quiet;
  Mixer mixer;
  World world;
  AudioSource& source = Object::Make("voice").Add<AudioSource>();
  try {
    SoundFontData voice(clip, {reinterpret_cast<const char*>(data), size});
    voice.PrepareForChart(60);
    // Seventeen keys, -20 to 140 in steps of ten, so that keys beyond both ends of the MIDI range
    // of 0 to 127 are asked for too. A key without an item is passed over.
    for (int key = -20; key < 150; key += 10) {
      const SFZItem* item = voice.FindItem(key + voice.offsetKey);
      if (!item) continue;
      // An item counts samples while the source takes seconds. As a double, the rate also keeps
      // the divisions below from being cut to whole numbers.
      const double second = Clip::rate;
      mixer.BeginFrame();
      source.SetClip(clip);
      source.SetPitch(PianoSoundController::PitchOf(key - item->EffectiveKey()));
      source.SetLoop(true, item->loop_start / second, item->loop_end / second);
      source.SetTime(item->offset / second);
      source.Play();
      mixer.EndFrame();
      float stereo[2 * 512];
      // Four blocks of 512 frames, 2048 in all, each frame being two floats.
      for (int block = 0; block < 4; ++block) mixer.Mix(stereo, 512);
    }
  } catch (const std::runtime_error&) {}
  return 0;
}
