#include "font_player.h"

#include <fluidsynth.h>

#include <algorithm>
#include <map>
#include <stdexcept>

namespace sound {

namespace {

// The programs of the General MIDI list that our songs use.
const std::map<std::string, int> programs = {
    {"piano", 0},        {"epiano", 4},      {"harpsichord", 6},  {"celesta", 8},      {"glockenspiel", 9},
    {"musicbox", 10},    {"vibraphone", 11}, {"marimba", 12},     {"xylophone", 13},   {"tubularbells", 14},
    {"organ", 16},       {"reedorgan", 20},  {"accordion", 21},   {"harmonica", 22},   {"nylonguitar", 24},
    {"steelguitar", 25}, {"jazzguitar", 26}, {"cleanguitar", 27}, {"mutedguitar", 28}, {"overdrive", 29},
    {"doublebass", 32},  {"fingerbass", 33}, {"slapbass", 36},    {"synthbass", 38},   {"violin", 40},
    {"cello", 42},       {"pizzicato", 45},  {"harp", 46},        {"strings", 48},     {"choir", 52},
    {"trumpet", 56},     {"trombone", 57},   {"tuba", 58},        {"horn", 60},        {"brass", 61},
    {"sax", 65},         {"oboe", 68},       {"bassoon", 70},     {"clarinet", 71},    {"flute", 73},
    {"whistle", 78},     {"ocarina", 79},    {"banjo", 105},      {"kalimba", 108},    {"fiddle", 110},
    {"steeldrums", 114},
};

struct KeyChange {
  std::size_t at;
  int key;
  int velocity;  // 0 lifts the key
};

std::vector<KeyChange> KeyChanges(const std::vector<Tone>& tones) {
  std::vector<KeyChange> changes;
  for (const Tone& tone : tones) {
    int key = int(tone.key), velocity = int(50 + 60 * std::min(tone.velocity, 1.25));
    changes.push_back({tone.start, key, velocity});
    changes.push_back({tone.start + tone.length, key, 0});
  }
  std::stable_sort(changes.begin(), changes.end(), [](auto& a, auto& b) {
    return a.at != b.at ? a.at < b.at : a.velocity == 0 && b.velocity > 0;  // lift before striking again
  });
  return changes;
}

}  // namespace

struct FontPlayer::Synth {
  std::unique_ptr<fluid_settings_t, decltype(&delete_fluid_settings)> settings{new_fluid_settings(),
                                                                               delete_fluid_settings};
  std::unique_ptr<fluid_synth_t, decltype(&delete_fluid_synth)> player{nullptr, delete_fluid_synth};
};

FontPlayer::FontPlayer(const std::string& file) : synth_(std::make_unique<Synth>()) {
  auto* settings = synth_->settings.get();
  fluid_settings_setnum(settings, "synth.sample-rate", sampleRate);
  fluid_settings_setint(settings, "synth.reverb.active", 0);
  fluid_settings_setint(settings, "synth.chorus.active", 0);
  fluid_settings_setnum(settings, "synth.gain", 0.6);
  fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);  // only the instruments that play
  synth_->player.reset(new_fluid_synth(settings));
  if (fluid_synth_sfload(synth_->player.get(), file.c_str(), 1) < 0)
    throw std::runtime_error("cannot load the sound font " + file);
}

FontPlayer::~FontPlayer() = default;

bool FontPlayer::Knows(const std::string& instrument) { return programs.contains(instrument); }

void FontPlayer::Play(const std::string& instrument, Stereo& out, const std::vector<Tone>& tones) {
  auto program = programs.find(instrument);
  if (program == programs.end())
    throw std::runtime_error("the sound font has no instrument '" + instrument + "'");

  fluid_synth_t* player = synth_->player.get();
  fluid_synth_system_reset(player);
  fluid_synth_program_change(player, 0, program->second);

  std::size_t at = 0;
  auto playUntil = [&](std::size_t end) {
    end = std::min(end, out.Size());
    if (end <= at) return;
    fluid_synth_write_float(player, int(end - at), &out.left[at], 0, 1, &out.right[at], 0, 1);
    at = end;
  };
  for (const KeyChange& change : KeyChanges(tones)) {
    playUntil(change.at);
    if (change.velocity > 0)
      fluid_synth_noteon(player, 0, change.key, change.velocity);
    else
      fluid_synth_noteoff(player, 0, change.key);
  }
  playUntil(out.Size());
}

}  // namespace sound
