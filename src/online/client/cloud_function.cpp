#include "online/client/cloud_function.h"

#include "core/debug_log.h"
#include "core/step_routine_runner.h"
#include "core/unique_id.h"
#include "core/values/game_player.h"
#include "core/values/kept_values.h"

namespace quorvel {

// Everybody sees the player's id on boards and in battles. So servers believe it only together with this,
// which stays with the player's data; no backup carries it elsewhere.
static std::string PlayerSecret() {
  const std::string key = "PlayerSecretKey";
  if (Kept<std::string>(key).empty()) Keep(key, NewUniqueId());
  return Kept<std::string>(key);
}

Headers CloudFunction::Access() const {
  return {
      {"cloudToken", token}, {"playerId", GamePlayer::CachedDeviceId()}, {"playerSecret", PlayerSecret()}};
}

void CloudFunction::Send(Routine request, Take take, Then onFailed) const {
  if (!isOn || host.empty()) return onFailed();
  StepRoutineRunner::Instance().Run(
      SendRequest(std::move(request), std::move(take), std::move(onFailed), isPrivate));
}

Routine CloudFunction::SendRequest(Routine request, Take take, Then onFailed, bool isPrivate) {
  co_await request;
  if (auto* error = request.Item<HttpErrorResult>()) {
    DebugLog::LogError(error->message);
    co_return onFailed();
  }
  const auto answer = request.TakeItem<HttpSuccessResult>();
  if (answer.text.empty()) {
    DebugLog::LogError("Empty JSON response received");
    co_return onFailed();
  }
  DebugLog::Log("Received JSON: ", isPrivate ? "(private)" : answer.text);
  bool isTaken = false;
  try {
    isTaken = take(answer.text, answer.status >= 400);
    if (!isTaken) DebugLog::LogError("The server said nothing, or no");
  } catch (const std::exception& error) {
    const std::string content = std::string(": ") + error.what() + "\nJSON content: " + answer.text;
    DebugLog::LogError("JSON parse error", isPrivate ? "" : content);
  }
  if (!isTaken) onFailed();
}

}  // namespace quorvel
