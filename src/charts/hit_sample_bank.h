// The sounds that a beatmap brings along for its hits: "soft-hitwhistle2.wav".
#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace quorvel {

class HitSampleBank {
 public:
  static HitSampleBank Load(const std::filesystem::path& folder);

  // The number of a sample, from 1; 0: the beatmap has none for this.
  int Lookup(int sampleSet, int hitSound, int sampleIndex) const;
  const std::filesystem::path& FileOf(int sample) const { return files_[std::size_t(sample) - 1]; }

 private:
  void Keep(const std::filesystem::path& file);

  std::vector<std::filesystem::path> files_;
  std::map<std::string, std::map<std::string, std::map<int, int>>> samples_;  // by set, sound and index
};

}  // namespace quorvel
