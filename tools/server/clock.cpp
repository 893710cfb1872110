/*
 * Tells the system's time plus whatever has been added by Pass, so that the date and the running
 * time jump ahead together.
 */
#include "clock.h"

#include "core/read_number.h"

namespace backend {

// Not the game's clock: that one can be turned by a script in the same program.
quorvel::DateTime Clock::Now() const {
  const auto since1970 = std::chrono::system_clock::now().time_since_epoch();
  return quorvel::DateTime(1970, 1, 1) + std::chrono::floor<quorvel::Ticks>(since1970) +
         quorvel::Ticks(passed_);
}

std::int64_t Clock::Seconds() const {
  return (Now() - quorvel::DateTime(1970, 1, 1)) / std::chrono::seconds(1);
}

double Clock::Running() const {
  const auto running = std::chrono::steady_clock::now().time_since_epoch() + quorvel::Ticks(passed_);
  return std::chrono::duration<double>(running).count();
}

Reply Clock::Command(const Request& request) {
  if (request.method == "POST") {
    const auto seconds = quorvel::ReadNumber<int>(request.body);
    // Negative numbers are refused, so a request can only move the clock forward: 3600 adds an
    // hour. Methods other than POST just read the time.
    if (!seconds || *seconds < 0) return {.status = 400, .body = "How many seconds shall pass?\n"};
    Pass(std::chrono::seconds(*seconds));
  }
  return {.body = Now().Text("yyyy-MM-dd HH:mm:ss") + "\n"};
}

}  // namespace backend
