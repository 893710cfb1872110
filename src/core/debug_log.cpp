#include "debug_log.h"

#include "core/player_data.h"

namespace quorvel {

bool DebugLog::IsOn() { return PlayerData::IsDebugMode; }

void DebugLog::Write(LogLevel level, const std::string& message) { engine::Log("[DEBUG] " + message, level); }

}  // namespace quorvel
