// Any text as a file of planned events, in both layouts.
#include <cstddef>
#include <cstdint>

#include "charts/event_files.h"
#include "engine/objects/log.h"

using namespace quorvel;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  std::string text(reinterpret_cast<const char*>(data), size);
  LogCapture log;
  ChartFaults faults;
  (void)ReadEventsFile(text, faults);
  (void)ReadChartEvents(text, size % 2, faults);
  faults.Report("events", "");
  return 0;
}
