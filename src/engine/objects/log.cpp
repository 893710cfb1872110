#include "log.h"

#include <algorithm>
#include <cstdint>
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

// Strangers write names and texts, too, and a terminal does what their control characters say.
static std::string WithoutControls(std::string_view text) {
  std::string plain(text);
  const auto byte = [&](std::size_t i) { return i < plain.size() ? std::uint8_t(plain[i]) : 0u; };
  for (std::size_t i = 0; i < plain.size(); ++i) {
    const bool isShort = byte(i) == 0x7f || (byte(i) < ' ' && plain[i] != '\n' && plain[i] != '\t');
    const bool isLong = byte(i) == 0xc2 && byte(i + 1) >= 0x80 && byte(i + 1) < 0xa0;  // U+0080 to U+009F
    if (isShort || isLong) plain.replace(i, isLong ? 2 : 1, "?");
  }
  return plain;
}

void Log(std::string_view text, LogLevel level) {
  const std::string line = WithoutControls(text);
  std::lock_guard lock(mutex);
  if (capture) {
    capture->lines.push_back(line);
    return;
  }
  const char* mark = level == LogLevel::error ? "error: " : level == LogLevel::warning ? "warning: " : "";
  std::fprintf(stderr, "%s%s\n", mark, line.c_str());
  constexpr std::size_t kept = 60;  // more than a screen holds
  if (Recent().size() == kept) Recent().pop_front();
  Recent().push_back(mark + line);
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
