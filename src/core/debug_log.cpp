#include "core/debug_log.h"

namespace quorvel {

void DebugLog::Write(LogLevel level, const std::string& message) { engine::Log("[DEBUG] " + message, level); }

}  // namespace quorvel
