/*
 * Gives the game's clock plus, in debug mode, a stored offset in ticks, so that a time set by a
 * developer goes on running.
 */
#include "core/time/time_helper.h"

#include "core/time/game_time_manager.h"
#include "core/values/player_data.h"

namespace quorvel {

DateTime TimeHelper::GetNow() {
  const Ticks travelled = PlayerData::IsDebugMode ? PlayerData::GetDebugOffsetTime() : Ticks(0);
  return GameTimeManager::Instance().GetCurrentTime() + travelled;
}

bool TimeHelper::SetServerTime(const std::string& utcTime) {
  return GameTimeManager::Instance().SynchronizeTime(utcTime);
}

void TimeHelper::SetDebugTime(DateTime time) {
  // Measured without the old offset, so travelling twice does not add up.
  const Ticks offset = time - GameTimeManager::Instance().GetCurrentTime();
  PlayerData::SetDebugOffsetTime(std::to_string(offset.count()));
}
void TimeHelper::ResetDebugTime() { PlayerData::SetDebugOffsetTime(""); }

}  // namespace quorvel
