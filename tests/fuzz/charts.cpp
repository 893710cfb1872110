// Any text as a chart, in whichever of the two formats it looks like: it is read, prepared and asked.
#include <unistd.h>

#include <cstdlib>

#include "charts/level_data.h"
#include "engine/objects/log.h"
#include "engine/objects/world.h"
#include "engine/store/preferences.h"

using namespace quorvel;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  static Preferences preferences(std::filesystem::temp_directory_path() /
                                 ("quorvel-fuzz-" + std::to_string(getpid())));
  std::string text(reinterpret_cast<const char*>(data), size);
  LogCapture log;
  World world;
  LevelData& chart = Object::Make("song").Add<LevelData>();
  chart.InitCloudSong({.difficulty = Difficulty::easy}, text, "", "song", nullptr);
  if (chart.boxes.empty() && log.lines.empty()) std::abort();  // a song without notes is never silent

  for (float time = -10; time < 600; time += 60) {
    (void)chart.BpmByTime(time);
    (void)chart.TempoAt(time);
    (void)chart.GetNextNote(time);
  }
  chart.CalculateOffsetSortingOrderForEachNote(6);
  chart.CaculateMidi();
  return 0;
}
