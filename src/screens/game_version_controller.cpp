#include "screens/game_version_controller.h"

#include "engine/driver/engine.h"
#include "online/client/application_server.h"

namespace quorvel {

REGISTER(GameVersionController, onUpdate)

static void Show(const Ref<Object>& object, bool shown) {
  if (object) object->SetActive(shown);
}

void GameVersionController::Started() {
  Show(updatePopup, false);
  if (GameConfig.IS_ENABLE_ONLINE_MODE != 0) Run(AskForNewer());
}

Routine GameVersionController::AskForNewer() {
  const auto answer = co_await Ask(ApplicationServerHost::Server().CheckGameVersion);
  if (!answer) co_return Show(offlinePopup, true);
  const bool isNewer = answer->updateOption == "flexible" || answer->updateOption == "immediate";
  storeUrl = answer->appStoreUrl;
  Show(updatePopup, isNewer);
  Show(txtEnterGame, !isNewer);
}

void GameVersionController::onUpdate() { OpenLink(storeUrl); }

}  // namespace quorvel
