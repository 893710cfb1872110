#include "screens/notices.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"
#include "ui/popups/alpha_loading.h"

namespace quorvel {

REGISTER(NoticeForceUpdateController, OnUpdateNow)
REGISTER(NetworkErrorController, Retry)
REGISTER(ExitGamePopup, Quit)
REGISTER(ApplicationWarningController)

// ---- a newer version of the game ----

bool NoticeForceUpdateController::ShouldShowForceUpdate() {
  return GameConfig.IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK != 0 && AreRequiredWeeksComplete();
}

bool NoticeForceUpdateController::AreRequiredWeeksComplete() {
  auto& weeks = LevelController::ins->weeks.weeksInfo;
  const int last = GameConfig.NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE;
  const std::size_t count = last == -1 ? weeks.size() : std::min(weeks.size(), std::size_t(last + 1));
  return std::all_of(weeks.begin(), weeks.begin() + count, [](const WeekInfo& week) {
    return PlayerData::IsWeekComplete(GameMode::StoryMode, week.weekId);
  });
}

void NoticeForceUpdateController::OnUpdateNow() { OpenLink(GameConfig.NEW_VERSION_GAME_URL_FORCE_UPDATE); }

// ---- no network ----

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

// ---- others ----

void ExitGamePopup::Quit() { Engine::The().Quit(); }

void ApplicationWarningController::Show(const std::string& message) { txtMessage->SetText(message); }

}  // namespace quorvel
