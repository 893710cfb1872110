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
  IApplicationServer* server = ApplicationServerHost::Server();
  if (!server) return;
  auto answered = [self = Ref<GameVersionController>(*this)](const GameVersionResponse& answer) {
    if (!self) return;
    const bool isNewer = answer.updateOption == "flexible" || answer.updateOption == "immediate";
    self->storeUrl = answer.appStoreUrl;
    Show(self->updatePopup, isNewer);
    Show(self->txtEnterGame, !isNewer);
  };
  server->CheckGameVersion(answered, [self = Ref<GameVersionController>(*this)] {
    if (self) Show(self->offlinePopup, true);
  });
}

void GameVersionController::onUpdate() { OpenLink(storeUrl); }

}  // namespace quorvel
