#include "harmony.h"

#include <cctype>
#include <map>
#include <stdexcept>

namespace sound {

namespace {

// The letter and its sharp or flat; `at` moves behind them.
int PitchClass(const std::string& text, std::size_t& at) {
  static constexpr int semitones[] = {9, 11, 0, 2, 4, 5, 7};  // a to g
  int letter = at < text.size() ? std::tolower(text[at]) - 'a' : -1;
  if (letter < 0 || letter > 6) throw std::runtime_error("'" + text + "' names no note");
  ++at;
  int pitch = semitones[letter];
  if (at < text.size() && (text[at] == '#' || text[at] == 'b')) pitch += text[at++] == '#' ? 1 : -1;
  return pitch;
}

const std::map<std::string, std::vector<int>> qualities = {
    {"", {0, 4, 7}},         {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}},  {"m7", {0, 3, 7, 10}},
    {"maj7", {0, 4, 7, 11}}, {"sus", {0, 5, 7}},      {"sus2", {0, 2, 7}},   {"dim", {0, 3, 6}},
    {"dim7", {0, 3, 6, 9}},  {"m7b5", {0, 3, 6, 10}}, {"aug", {0, 4, 8}},    {"6", {0, 4, 7, 9}},
    {"m6", {0, 3, 7, 9}},    {"add9", {0, 4, 7, 14}}, {"m9", {0, 3, 7, 14}}, {"9", {0, 4, 10, 14}},
    {"5", {0, 7}},
};

}  // namespace

int KeyOf(const std::string& note) {
  std::size_t at = 0;
  int pitch = PitchClass(note, at);
  if (at + 1 != note.size() || !std::isdigit(note[at]))
    throw std::runtime_error("'" + note + "' names no note");
  return pitch + 12 * (note[at] - '0' + 1);
}

Chord ChordOf(const std::string& name) {
  std::size_t at = 0, slash = name.find('/');
  Chord chord;
  chord.root = (PitchClass(name, at) + 12) % 12;
  chord.bass = chord.root;
  auto quality = qualities.find(name.substr(at, slash == std::string::npos ? slash : slash - at));
  if (quality == qualities.end()) throw std::runtime_error("'" + name + "' is no chord that I know");
  chord.tones = quality->second;
  if (slash != std::string::npos) chord.bass = (PitchClass(name, ++slash) + 12) % 12;
  return chord;
}

int KeyAbove(int floor, int pitch) { return floor + ((pitch - floor) % 12 + 12) % 12; }

}  // namespace sound
