// Any text as a beatmap: it is refused with a reason, or gives a chart that can be read again.
#include <cstdlib>

#include "charts/beatmap_chart_converter.h"
#include "charts/beatmap_file_parser.h"
#include "engine/objects/log.h"

using namespace quorvel;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  LogCapture log;
  BeatmapFile file;
  try {
    BeatmapFileParser("a beatmap", file, true).ParseText({reinterpret_cast<const char*>(data), size});
    BeatmapChartConverter converter(BeatmapReader::Read(std::move(file), "a beatmap"));
    const ChartSong chart = converter.MakeChart("a song", {});
    const ChartSong read = ChartSong::Read(ChartJsonWriter(chart).Text());
    if (read.sections.size() != chart.sections.size() + 1) std::abort();  // the lead-in
  } catch (const std::runtime_error&) {}
  return 0;
}
