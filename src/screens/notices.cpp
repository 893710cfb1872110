#include "screens/notices.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/given.h"
#include "core/modes.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"

namespace quorvel {

REGISTER(NoticeForceUpdateController, OnUpdateNow)
REGISTER(ExitGamePopup, Quit)
REGISTER(ApplicationWarningController)

// ---- a newer version of the game ----

bool NoticeForceUpdateController::ShouldShowForceUpdate() {
  return GameConfig.IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK != 0 && AreRequiredWeeksComplete();
}

bool NoticeForceUpdateController::AreRequiredWeeksComplete() {
  auto& weeks = LevelController::ins->weeks.weeksInfo;
  const auto last = Given(GameConfig.NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE);
  const std::size_t count = last ? std::min(weeks.size(), std::size_t(*last + 1)) : weeks.size();
  return std::all_of(weeks.begin(), weeks.begin() + count, [](const WeekInfo& week) {
    return PlayerData::IsWeekComplete(GameMode::StoryMode, week.weekId);
  });
}

void NoticeForceUpdateController::OnUpdateNow() { OpenLink(GameConfig.NEW_VERSION_GAME_URL_FORCE_UPDATE); }

// ---- leaving ----

void ExitGamePopup::Quit() { Engine::The().Quit(); }

// ---- a warning ----

void ApplicationWarningController::Show(const std::string& message) { txtMessage->SetText(message); }

}  // namespace quorvel
