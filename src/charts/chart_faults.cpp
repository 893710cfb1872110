#include "chart_faults.h"

#include "core/debug_log.h"

namespace quorvel {

void ChartFaults::Error(const std::string& what) {
  DebugLog::LogError(what);
  if (count_++ == 0) first_ = what;
}

void ChartFaults::Warning(const std::string& what) {
  DebugLog::LogWarning(what);
  if (count_++ == 0) first_ = what;
}

void ChartFaults::Report(const std::string& file, const std::string& outcome) {
  if (count_ == 0) return;
  std::string others = count_ > 1 ? fmt::format(" (and {} more)", count_ - 1) : "";
  LogError(file + ": " + first_ + others + "; " + outcome);
  *this = {};
}

}  // namespace quorvel
