/*
 * Keeps the time a server told together with the seconds since the start at that moment, and gets
 * the current time by adding what has passed since. SetTo changes both at once, whether the time
 * comes from Initialize or SynchronizeTime. Frame asks again after each interval, but not before a
 * first time has been set, so somebody else must see to that one.
 */
#include "core/time/game_time_manager.h"

#include "core/debug_log.h"
#include "core/servers/application_client.h"
#include "core/values/player_data.h"

namespace quorvel {

using namespace std::chrono_literals;

REGISTER(GameTimeManager)

static constexpr const char* pattern = "yyyy-MM-dd HH:mm:ss";

void GameTimeManager::SetTo(DateTime time) {
  serverTime = time;
  anchorRealtime = lastSyncRealtime = Time().SinceStart();
  initialized = true;
  // Last, so that listeners who ask for the current time get the new one.
  OnTimeSynchronized(time);
}

void GameTimeManager::Initialize(DateTime time) {
  SetTo(time);
  Log("[GameTimeManager] Initialized with server time: " + time.Text(pattern));
}

void GameTimeManager::SynchronizeTime(DateTime time) {
  if (!initialized) return Initialize(time);
  const Ticks drift = time - GetCurrentTime();
  // A small drift is corrected as well, since both ways end in SetTo; the limit decides only what
  // is logged.
  if (std::chrono::abs(drift) > 5s) {
    Log(fmt::format("[GameTimeManager] Time drift detected: {} seconds. Reinitializing.",
                    std::chrono::duration<double>(drift).count()));
    return Initialize(time);
  }
  SetTo(time);
  Log("[GameTimeManager] Synchronized with server time: " + time.Text(pattern));
}

bool GameTimeManager::SynchronizeTime(const std::string& utcTime) {
  const auto time = DateTime::Parse(utcTime, "yyyy-MM-ddTHH:mm:ss.fffZ");
  if (time) SynchronizeTime(*time);
  return time.has_value();
}

DateTime GameTimeManager::GetCurrentTime() const {
  if (!initialized) {
    if (!std::exchange(isToldOfFallback_, true))
      LogWarning(
          "[GameTimeManager] GetCurrentTime called before initialization. Using system time as fallback.");
    return DateTime::UtcNow();
  }
  const std::chrono::duration<double> passed(Time().SinceStart() - anchorRealtime);
  // Told 12:00:00 at second 100 and asked at second 130.5, it gives 12:00:30.5.
  return serverTime + std::chrono::floor<Ticks>(passed);
}

void GameTimeManager::RequestTimeSync(std::function<void(bool)> callback) {
  auto end = [callback](bool isDone) {
    if (!isDone) DebugLog::LogWarning("[GameTimeManager] No server has told the time");
    if (callback) callback(isDone);
  };
  ApplicationClient::ServerTimeClient().GetServerTime(
      [end](const GetServerTimeResponse& answer) {
        DebugLog::Log("Server time: utcTime=", answer.utcTime, ", utcTimestamp=", answer.utcTimestamp);
        // An answer whose time cannot be read ends as a failure, too.
        end(Instance().SynchronizeTime(answer.utcTime));
      },
      [end] { end(false); });
}

// Whoever closes the game hides it, too.
void GameTimeManager::AppHidden(bool hidden) {
  if (hidden) PlayerData::SetLastTimeOutGame(GetCurrentTime().Text(pattern));
}

void GameTimeManager::Frame() {
  if (!initialized || Time().SinceStart() - lastSyncRealtime <= _syncInterval) return;
  lastSyncRealtime = Time().SinceStart();  // whatever becomes of it, the next one has time
  RequestTimeSync();
}

}  // namespace quorvel
