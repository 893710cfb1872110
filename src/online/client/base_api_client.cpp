#include "online/client/base_api_client.h"

#include "core/debug_log.h"
#include "core/step_routine_runner.h"

namespace quorvel {

void BaseApiClient::Send(const CloudFunction& function, Routine request, Take take, Then onFailed) {
  if (function.host.empty()) return Call(onFailed);
  if (GameConfig.IS_CALL_API_REQUEST <= 0) return;
  StepRoutineRunner::Instance().Run(SendRequest(std::move(request), std::move(take), std::move(onFailed)));
}

Routine BaseApiClient::SendRequest(Routine request, Take take, Then onFailed) {
  co_await request;
  if (auto* error = request.Item<HttpErrorResult>()) {
    DebugLog::LogError(error->message);
    co_return Call(onFailed);
  }
  const auto answer = request.TakeItem<HttpSuccessResult>();
  if (answer.text.empty()) {
    DebugLog::LogError("Empty JSON response received");
    co_return Call(onFailed);
  }
  DebugLog::Log("Received JSON: ", answer.text);
  if (answer.status >= 400 && !take.tellsErrors) co_return Call(onFailed);
  bool isTaken = false;
  try {
    isTaken = take.read(answer.text);
    if (!isTaken) DebugLog::LogError("Failed to parse JSON response: null result");
  } catch (const std::exception& error) {
    DebugLog::LogError("JSON parse error: ", error.what(), "\nJSON content: ", answer.text);
  }
  if (!isTaken) Call(onFailed);
}

}  // namespace quorvel
