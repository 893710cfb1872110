#include "log.h"

#include <algorithm>
#include <cstdio>
#include <deque>
#include <mutex>
#include <utility>

namespace engine {

static std::mutex mutex;
static LogCapture* capture = nullptr;

static std::deque<std::string>& Recent() {
  static std::deque<std::string> recent;
  return recent;
}

void Log(std::string_view line, LogLevel level) {
  std::lock_guard lock(mutex);
  if (capture) {
    capture->lines.emplace_back(line);
    return;
  }
  const char* mark = level == LogLevel::error ? "error: " : level == LogLevel::warning ? "warning: " : "";
  std::fprintf(stderr, "%s%.*s\n", mark, int(line.size()), line.data());
  constexpr std::size_t kept = 60;  // more than a screen holds
  if (Recent().size() == kept) Recent().pop_front();
  Recent().push_back(mark + std::string(line));
}

std::string RecentLog() {
  std::lock_guard lock(mutex);
  std::string text;
  for (auto& line : Recent()) text += line + "\n";
  return text;
}

LogCapture::LogCapture() {
  std::lock_guard lock(mutex);
  outer_ = std::exchange(capture, this);
}

LogCapture::~LogCapture() {
  std::lock_guard lock(mutex);
  capture = outer_;
}

bool LogCapture::Has(std::string_view part) const {
  std::lock_guard lock(mutex);
  return std::ranges::any_of(lines, [&](auto& line) { return line.find(part) != line.npos; });
}

}  // namespace engine
