#include "content/look_kinds.h"
#include "core/debug_log.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "online/client/server_clients.h"

namespace quorvel {

static CloudFunction ClientData() {
  return {GameConfig.CLOUD_FUNCTIONS_URL, "clientData", GameConfig.CLIENT_DATA_TOKEN};
}

// A song reads its panel from a place of its own, which does not travel.
static void PutUpPausePanel() {
  const LookKind& pause = LookKind::Of(Look::pause);
  const std::string look = pause.IsCustomInUse() ? pause.InUse() : "";
  if (MainStorage::GetCustomGamePause() != look) MainStorage::SetCustomGamePause(look);
}

// It moves: once the server has it, it is gone from this device, so that nobody has it twice.
void BackupClient::Backup(const std::string& backupDataId, Then onSuccess, Then onFailed) {
  BackupDataCollection progress;
  progress.backupDatas = BackupData::OfAllProgress();
  progress.backupDataId = backupDataId;
  DebugLog::Log("Backing up PlayerGem: ", PlayerData::GetGem());

  auto letGo = [progress, onSuccess] {
    for (auto& entry : progress.backupDatas) entry.DeleteLocal();
    PutUpPausePanel();
    Call(onSuccess);
  };
  Post(ClientData(), "/backup", progress, IfDone(letGo, onFailed), onFailed);
}

// The whole answer is understood before anything changes, and reaches the disk as a whole.
static void TakeOver(const std::vector<BackupData>& entries) {
  const int gems = PlayerData::GetGem();
  for (auto& entry : entries) entry.Restore();
  PutUpPausePanel();
  DebugLog::Log("PlayerGem before restore: ", gems, ", after restore: ", PlayerData::GetGem());
}

void BackupClient::Restore(const std::string& backupDataId, Then onSuccess, Then onFailed) {
  const ExtendedRequest request;
  ThenTake<RestoreDataResponse> take = [=](const RestoreDataResponse& answer) {
    if (answer.backupDatas.empty()) return Call(onFailed);
    TakeOver(answer.backupDatas);
    Call(onSuccess);
  };
  Get(ClientData(), "/restore",
      Queries{{"backupDataId", backupDataId}, {"deviceId", request.deviceId}, {"os", request.os}}, take,
      onFailed);
}

}  // namespace quorvel
