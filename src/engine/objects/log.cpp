#include "log.h"

#include <cstdio>

namespace engine {

static LogCapture* capture = nullptr;

void Log(std::string_view line, LogLevel level) {
  if (capture) {
    capture->lines.emplace_back(line);
    return;
  }
  const char* mark = level == LogLevel::error ? "error: " : level == LogLevel::warning ? "warning: " : "";
  std::fprintf(stderr, "%s%.*s\n", mark, int(line.size()), line.data());
}

LogCapture::LogCapture() : outer_(capture) { capture = this; }
LogCapture::~LogCapture() { capture = outer_; }

bool LogCapture::Has(std::string_view part) const {
  for (auto& line : lines)
    if (line.find(part) != line.npos) return true;
  return false;
}

}  // namespace engine
