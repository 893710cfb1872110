#include "charts/hit_sample_bank.h"

#include <algorithm>
#include <array>
#include <regex>

#include "core/read_number.h"
#include "engine/media/clip.h"
#include "engine/objects/log.h"
#include "engine/store/files.h"

namespace quorvel {

namespace fs = std::filesystem;

static constexpr std::array<const char*, 4> sets{"default", "normal", "soft", "drum"};
static constexpr std::array<const char*, 4> sounds{"hitnormal", "hitwhistle", "hitfinish", "hitclap"};

HitSampleBank HitSampleBank::Load(const fs::path& folder) {
  HitSampleBank bank;
  std::error_code ignored;
  std::vector<fs::path> files;
  for (auto& entry : fs::directory_iterator(folder, ignored)) files.push_back(entry.path());
  std::ranges::sort(files);
  for (const char* kind : {".wav", ".mp3", ".ogg"})
    for (auto& file : files)
      if (file.extension() == kind) bank.Keep(file);
  return bank;
}

// Many beatmaps silence a sound with an empty file. Others pose as one: only what the game itself can play is
// ever handed on.
static bool IsHeard(const fs::path& file) try {
  return engine::DecodeSound(engine::ReadFile(file).value_or("")) != nullptr;
} catch (const std::exception&) {
  return false;
}

// The first file for a sound keeps its place.
void HitSampleBank::Keep(const fs::path& file) {
  static const std::regex pattern("([A-Za-z]+)-([A-Za-z]+)([0-9]*)");
  std::smatch parts;
  const std::string name = file.stem().string();
  if (!std::regex_match(name, parts, pattern)) return;  // the song itself, or anything else
  const std::string set = parts[1], sound = parts[2];
  const bool isKnown =
      std::ranges::find(sounds, sound) != sounds.end() && std::ranges::find(sets, set) != sets.end();
  if (!isKnown || !IsHeard(file)) {
    if (sound != "sliderslide") engine::LogWarning("Error loading sample: " + file.filename().string());
    return;
  }
  files_.push_back(file);
  const int sample = int(files_.size()), first = 1;
  const int index = ReadNumber<int>(parts[3].str()).value_or(first);
  const auto keep = [&](const std::string& forSet) {
    auto& byIndex = samples_[forSet][sound];
    byIndex.emplace(index, sample);
    if (index == first) byIndex.emplace(0, sample);  // 0 asks for sounds of the player's own; we have none
  };
  keep(set);
  if (set == "normal") keep("default");
}

int HitSampleBank::Lookup(int sampleSet, int hitSound, int sampleIndex) const {
  const bool isNamed = sampleSet >= 0 && sampleSet < int(sets.size());
  const char* sound = sounds[hitSound == 2 ? 1 : hitSound == 4 ? 2 : hitSound == 8 ? 3 : 0];
  const auto set = samples_.find(sets[std::size_t(isNamed ? sampleSet : 0)]);
  if (!isNamed || set == samples_.end()) return 0;
  const auto byIndex = set->second.find(sound);
  if (byIndex == set->second.end()) return 0;
  const auto found = byIndex->second.find(sampleIndex);
  return found == byIndex->second.end() ? 0 : found->second;
}

}  // namespace quorvel
