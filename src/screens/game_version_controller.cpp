#include "screens/game_version_controller.h"

#include "core/debug_log.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "engine/driver/engine.h"
#include "online/client/application_server.h"
#include "online/client/battle_game_configuration.h"
#include "screens/home_controller.h"
#include "ui/popups/alpha_loading.h"

namespace quorvel {

REGISTER(GameVersionController, onUpdate, GoToTrainingScene)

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

void GameVersionController::GoToTrainingScene() {
  AudioManager2::Instance().PlaySFX("confirmMenu");
  AlphaLoading::Instance().StartLoading(0.5f);
  Run(GoToTraining());
}

Routine GameVersionController::GoToTraining() {
  co_await Seconds(1);
  const auto player = std::make_shared<OfflinePlayer>();
  player->Initialize();
  BattleGameConfiguration::Instance().Player = player;
  DebugLog::Log("GameVersionController.GoToTrainingScene: Initialized OfflinePlayer");
  AlphaLoading::Instance().EndLoading(0.5f);
  const auto home = World::The().ActiveScene().Get<HomeController>();
  if (home) home->OnLoadFreePlayScene({std::string(NameOf(GameMode::PracticeFreePlay)), ""});
}

}  // namespace quorvel
