// The engine's log: lines for engineers. A test can catch them. May be used from any thread.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class LogLevel { info, warning, error };

void Log(std::string_view line, LogLevel level = LogLevel::info);
inline void LogWarning(std::string_view line) { Log(line, LogLevel::warning); }
inline void LogError(std::string_view line) { Log(line, LogLevel::error); }

// The latest lines, one below the other, for a console on the screen.
std::string RecentLog();

// Catches all lines while it lives, instead of printing them. The innermost one gets them.
class LogCapture {
 public:
  LogCapture();
  ~LogCapture();
  LogCapture(const LogCapture&) = delete;
  bool Has(std::string_view part) const;

  std::vector<std::string> lines;  // read it while no other thread writes

 private:
  LogCapture* outer_;
};

}  // namespace engine
