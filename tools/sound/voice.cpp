/*
 * Reads singers' voice files and keeps each voice for the rest of the run. VoiceOf looks into a
 * shared map first and has ReadVoice fill it on a miss; ReadLine then checks and stores one line
 * at a time. What no line sets stays as a new Voice has it. WriteVoicesUsed lists the files behind
 * that same map, so it belongs after the last VoiceOf.
 */
#include "voice.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <mutex>
#include <set>

#include "sound_file.h"
#include "source_error.h"
#include "source_files.h"
#include "tones.h"
#include "words.h"

namespace fs = std::filesystem;

namespace sound {

namespace {

std::string PathOf(const std::string& singer) { return "voices/" + singer + ".voice"; }

// A consonant may begin it; the vowel is what one hears for as long as the note lasts.
void CheckSyllable(const std::string& syllable) {
  // Only small letters count: "la" passes, "lan" and "LA" do not.
  if (std::string("aeiou").find(syllable.back()) == std::string::npos)
    throw std::runtime_error("'" + syllable + "' does not end in a vowel");
}

void ReadLine(Voice& voice, const Words& line) {
  struct Value {
    double* value;
    double lowest, highest;
  };
  // Built for each call, because it points into this very voice. The length of an entry is also
  // how many numbers its line must have: "vibrato" takes two, the first up to 300, the second up
  // to 20.
  const std::map<std::string, std::vector<Value>> numbers = {
      {"throat", {{&voice.throat, 0.4, 2.5}}},
      {"vibrato", {{&voice.vibrato, 0, 300}, {&voice.trembling, 0, 20}}},
      {"breath", {{&voice.breath, 0, 1}}},
      {"ring", {{&voice.ring, -20, 30}}},
      {"flute", {{&voice.flute, 0, 1}}},
      {"warmth", {{&voice.warmth, 500, 20000}}},
      {"buzz", {{&voice.buzz, 0.1, 100}}},
      {"sung", {{&voice.sung, 0.1, 1}}}};
  if (line.size() < 2) throw std::runtime_error("a value is missing after '" + line[0] + "'");
  if (line[0] == "syllables") {
    // A later line of syllables replaces an earlier one.
    voice.syllables.assign(line.begin() + 1, line.end());
    std::ranges::for_each(voice.syllables, CheckSyllable);
    return;
  }
  if (line[0] == "light") {
    if (line.size() != 4) throw std::runtime_error("a light looks like: light bell 24 .016");
    voice.light = line[1];
    if (voice.light != "tick") NeedTone(voice.light);  // the one that is a drum
    voice.lightKey = Number(line[2], -48, 48);
    voice.lightLevel = Number(line[3], 0, 1);
    return;
  }
  const auto found = numbers.find(line[0]);
  if (found == numbers.end())
    throw std::runtime_error("a voice has no line '" + line[0] + "'" + Nearest(line[0], numbers));
  if (line.size() != found->second.size() + 1)
    throw std::runtime_error("'" + line[0] + "' takes " + std::to_string(found->second.size()) + " numbers");
  for (std::size_t i = 0; i < found->second.size(); ++i) {
    const auto& [value, lowest, highest] = found->second[i];
    *value = Number(line[i + 1], lowest, highest);
  }
}

Voice ReadVoice(const std::string& singer) {
  // Has to come first: a stream on a missing file would just yield no lines, and so an untouched
  // Voice instead of an error.
  NeedSource(PathOf(singer), "nobody is called '" + singer + "'");
  const std::string file = SourceFile(PathOf(singer)).string();
  std::ifstream in(file);
  Voice voice;
  int number = 0;
  for (std::string text; std::getline(in, text);) {
    // Empty lines count too, so that the number in an error fits the text.
    ++number;
    const Words line = Split(text);
    if (line.empty()) continue;
    try {
      ReadLine(voice, line);
    } catch (const std::exception& error) {
      throw SourceError(file, number, error.what());
    }
  }
  return voice;
}

std::map<std::string, Voice> known;
std::mutex knownLock;  // tracks are sung side by side

}  // namespace

// The reference stays good, since a map does not move its entries and nothing here erases them.
// The lock is held while reading, so two tracks with one singer read the file once. If reading
// throws, nothing is stored and the next call tries again.
const Voice& VoiceOf(const std::string& singer) {
  const std::lock_guard lock(knownLock);
  auto found = known.find(singer);
  if (found == known.end()) found = known.emplace(singer, ReadVoice(singer)).first;
  return found->second;
}

std::vector<std::string> Singers() {
  std::vector<std::string> names;
  for (auto& entry : fs::directory_iterator(SourceFile("voices")))
    if (entry.path().extension() == ".voice") names.push_back(entry.path().stem().string());
  // A folder is listed in no fixed order.
  std::ranges::sort(names);
  return names;
}

void WriteVoicesUsed(const fs::path& file, const fs::path& output) {
  std::set<fs::path> files;
  for (auto& [singer, voice] : known) files.insert(SourceFile(PathOf(singer)));
  WriteUsed(file, output, files);
}

}  // namespace sound
