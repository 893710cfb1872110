#include "selection/look_lists.h"

#include "core/main_storage.h"
#include "hud/intro_data.h"
#include "play/health_bar.h"

namespace quorvel {

REGISTER(CountDownStartGameListController)
REGISTER(HealthBarListController)
REGISTER(CustomPauseListController)

void CountDownStartGameListController::SetupPreviewObject(Object& look) { look.Get<IntroData>()->Preview(); }

void HealthBarListController::SetupPreviewObject(Object& look) { look.Get<HealthBar>()->Init(); }

// The scene's own panel is the usual look. Nothing has to be put over it.
void CustomPauseListController::UseCell(const std::string& id) {
  BaseObjectListController::UseCell(id);
  MainStorage::SetCustomGamePause(id == Usual() ? "" : id);
}

}  // namespace quorvel
