#include "ui/popups/network_error_controller.h"

#include "core/debug_log.h"
#include "ui/popups/alpha_loading.h"

namespace quorvel {

REGISTER(NetworkErrorController, Retry)

void NetworkErrorController::Show(std::function<void()> retry) {
  AlphaLoading::Instance().EndLoading(0.5f);
  DebugLog::Log("OnNetworkError");
  retryAction = std::move(retry);
  if (errorPopup)
    errorPopup->SetActive(true);
  else  // trying again at once would never end when there is no network at all
    LogError("NetworkErrorController: errorPopup is null or has been destroyed");
}

void NetworkErrorController::Retry() {
  if (errorPopup) errorPopup->SetActive(false);  // first: the next failure may come at once
  if (auto action = retryAction) action();
}

}  // namespace quorvel
