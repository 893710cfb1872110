// What makes a singer's voice. Each is a text of its own; voices/pip.voice says what its lines mean.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace sound {

struct Voice {
  double throat = 1;
  double vibrato = 30, trembling = 5;  // in cents, and how often a second it swings
  double breath = 0.02;
  double ring = 2;  // in decibels
  double flute = 0.12;
  double warmth = 8000;  // in Hz
  double buzz = 1.4;
  double sung = 1;  // the part of each note
  std::vector<std::string> syllables = {"la"};
  std::string light = "bell";  // an instrument
  double lightKey = 12;        // above the sung note
  double lightLevel = 0.016;
};

const Voice& VoiceOf(const std::string& singer);  // throws where there is none, or a fault in it
std::vector<std::string> Singers();               // all that have a voice

// All that were asked for, so that a build knows what else has made this output.
void WriteVoicesUsed(const std::filesystem::path& file, const std::filesystem::path& output);

}  // namespace sound
