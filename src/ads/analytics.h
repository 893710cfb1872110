// What players do, told to whoever counts it. No such service is connected yet: developers see it in the log.
#pragma once
#include <functional>
#include <string>

#include "core/debug_log.h"

namespace quorvel {

enum class Progress { start, complete, fail };

struct Analytics {
  // The parts of an event's name are joined by ":".
  static inline std::function<void(const std::string& event, float value)> SendDesignEvent =
      [](const std::string& event, float value) { DebugLog::Log("[Analytics] ", event, " ", value); };
  static inline std::function<void(Progress status, const std::string& name, int score)> SendProgressEvent =
      [](Progress status, const std::string& name, int score) {
        constexpr const char* words[] = {"started", "completed", "failed"};
        DebugLog::Log("[Analytics] ", name, " ", words[int(status)], " ", score);
      };
};

}  // namespace quorvel
