// What it costs to load a song's chart and prepare it for play.
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <unistd.h>

#include "charts/level_data.h"
#include "engine/objects/world.h"
#include "engine/store/preferences.h"

using namespace quorvel;

namespace {

// 10,000 notes are about ten times the densest song there is.
constexpr int noteCount = 10000;

// Notes come 46.875 ms apart, an eighth of a beat at 160 bpm, in sections of 16.
std::string StandardText() {
  std::string text = R"({"song": {"song": "long", "bpm": 160, "speed": 1.1, "notes": [)";
  for (int i = 0; i < noteCount; ++i) {
    // Note 16 closes the section before it and opens the next, so it takes no comma of its own;
    // note 0 has nothing to close.
    if (i % 16 == 0)
      text += fmt::format(R"({}{{"mustHitSection": {}, "sectionBeats": 4, "sectionNotes": [)", i ? "]}," : "",
                          i % 32 == 0);
    text += fmt::format("{}[{:.3f}, {}, {}, \"\", {}]", i % 16 ? "," : "", i * 46.875, i % 8,
                        i % 5 ? 0 : 93.75, 50 + i % 24);
  }
  return text + "]}]}}";
}

// The same song in the other format, with times a thousandth as large: note 16 is at 0.750 here
// and at 750.000 above.
std::string OwnText() {
  std::string text = R"({"a1": "long", "bpm": 160, "g1": [{"o1": [[)";
  for (int i = 0; i < noteCount; ++i)
    text += fmt::format(R"({}{{"b1": {:.3f}, "h1": {}, "f1": {}, "n1": 0, "q1": ""}})", i ? "," : "",
                        i * 0.046875, i % 4, i % 32 < 16);
  return text + "]]}]}";
}

void LoadChart(benchmark::State& state, const std::string& text) {
  auto file = std::filesystem::temp_directory_path() / fmt::format("quorvel-bench-{}", getpid());
  Preferences preferences(file);
  World world;
  LevelData& chart = Object::Make("song").Add<LevelData>();
  chart.play.difficulty = Difficulty::easy;  // the one that is prepared most
  for (auto _ : state) chart.InitCloudSong({}, text, "", "long", nullptr);
  // Every iteration loads into the same component, so an exact count also shows that a repeated
  // load replaces the notes instead of adding to them.
  if (chart.boxes.size() != noteCount) state.SkipWithError("notes are missing");
  std::filesystem::remove(file);
}
BENCHMARK_CAPTURE(LoadChart, standard, StandardText())->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LoadChart, own, OwnText())->Unit(benchmark::kMillisecond);

}  // namespace
