/*
 * Records notes one at a time into buffers of fixed length and levels them. A singer's notes are
 * laid end to end in one clip, and each gets a region with its keys, place and loop, counted in
 * samples from the clip's start. Piano keys stay separate sounds, each levelled by itself.
 */
#include "voice_bank.h"

#include <nlohmann/json.hpp>

#include "font_player.h"
#include "mixing.h"
#include "singer.h"

namespace sound {

namespace {

constexpr int lowest = 45, highest = 84, apart = 3;  // each recording also serves the keys next to it
constexpr double noteSeconds = 0.8;
constexpr double asInSongs = -20;  // LUFS

// The part that repeats while a note is held: whole periods, so that it never clicks.
std::pair<std::size_t, std::size_t> SteadyPart(int key) {
  // In seconds, from the note's own start. At 110 Hz, 0.03 s holds 3.3 periods, so the loop takes
  // 3.
  constexpr double from = 0.18, length = 0.03;
  double period = sampleRate / Frequency(key);
  std::size_t begin = Samples(from);
  return {begin, begin + std::size_t(std::llround(std::round(length * sampleRate / period) * period))};
}

}  // namespace

VoiceBank RecordVoice(const std::string& singer) {
  std::size_t length = Samples(noteSeconds), at = 0;
  VoiceBank bank;
  auto regions = nlohmann::ordered_json::array();
  for (int key = lowest; key <= highest; key += apart, at += length) {
    Stereo note(length);
    // The note lasts twice as long as the buffer, so its end falls outside the recording.
    Sing(singer, note, {{0, 2 * length, key, "la", true}});
    bank.clip.Resize(at + length);
    for (std::size_t i = 0; i < length; ++i) bank.clip.Add(at + i, note.left[i], note.right[i]);
    auto [begin, end] = SteadyPart(key);
    regions.push_back({{"lokey", key - 1},
                       {"hikey", key + 1},
                       {"pitch_keycenter", key},
                       {"offset", at},
                       {"end", at + length},
                       {"loop_start", at + begin},
                       {"loop_end", at + end}});
  }
  // Levelled once all notes are in; the limit comes after, since a gain can raise the peaks.
  SetLoudness(bank.clip, asInSongs);
  Limit({&bank.clip}, -2);
  bank.regions = regions.dump(1) + "\n";
  return bank;
}

std::vector<Stereo> RecordPiano(const std::string& soundFont) {
  constexpr double ringing = 1.6, held = 1.2, loudness = -18;
  FontPlayer player(soundFont);
  std::vector<Stereo> keys;
  for (int key = lowestPianoKey; key <= highestPianoKey; ++key) {
    Stereo& sound = keys.emplace_back(Samples(ringing));
    // Let go after 1.2 s, the key has 0.4 s left to ring before the fade closes the sound.
    player.Play("piano", sound, {{0, Samples(held), double(key), 1}});
    SetLoudness(sound, loudness);
    Limit({&sound}, -2);
    FadeOut(sound, 0.05);
  }
  return keys;
}

}  // namespace sound
