/*
 * Has the IntroData or the HealthBar of a preview object start it; the object must carry that
 * component, for neither asks first.
 */
#include "selection/look_lists.h"

#include "hud/intro_data.h"
#include "play/health_bar.h"

namespace quorvel {

REGISTER(CountDownStartGameListController)
REGISTER(HealthBarListController)

void CountDownStartGameListController::SetupPreviewObject(Object& look) { look.Get<IntroData>()->Preview(); }

void HealthBarListController::SetupPreviewObject(Object& look) { look.Get<HealthBar>()->Init(); }

}  // namespace quorvel
