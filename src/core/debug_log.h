// The game's log for developers. Nothing is written, or even put into words, while the debug switch is off.
#pragma once
#include <fmt/format.h>

#include "core/quorvel.h"
#include "engine/objects/log.h"

namespace quorvel {

// DebugLog::LogWarning("no song ", id, ", playing ", other);
class DebugLog {
 public:
  static inline bool isOn = false;

  template <class... Parts>
  static void Log(const Parts&... parts) {
    if (isOn) Write(LogLevel::info, (std::string() + ... + Text(parts)));
  }
  template <class... Parts>
  static void LogWarning(const Parts&... parts) {
    if (isOn) Write(LogLevel::warning, (std::string() + ... + Text(parts)));
  }
  template <class... Parts>
  static void LogError(const Parts&... parts) {
    if (isOn) Write(LogLevel::error, (std::string() + ... + Text(parts)));
  }

 private:
  template <class Part>
  static std::string Text(const Part& part) {
    return fmt::format("{}", part);
  }
  static void Write(LogLevel level, const std::string& message);
};

}  // namespace quorvel
