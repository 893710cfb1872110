// What time it is: for events, lucky draws, daily gifts and refills, and whatever else goes by the date.
#pragma once
#include "core/date_time.h"

namespace quorvel {

struct TimeHelper {
  static DateTime GetNow();
  static bool SetServerTime(const std::string& utcTime);  // as servers write it; false: that is no time

  // Developers can travel, while the debug switch is on.
  static void SetDebugTime(DateTime time);
  static void ResetDebugTime();
};

}  // namespace quorvel
