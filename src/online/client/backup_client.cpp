#include "content/look_kinds.h"
#include "core/debug_log.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "online/client/cloud_function.h"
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
static void Backup(const std::string& backupDataId, const ThenTake<Arrived>& onSuccess,
                   const Then& onFailed) {
  BackupDataCollection progress;
  progress.backupDatas = BackupData::OfAllProgress();
  progress.backupDataId = backupDataId;
  DebugLog::Log("Backing up PlayerGem: ", PlayerData::GetGem());

  ThenTake<GeneralResponse> letGo = [progress, onSuccess](const GeneralResponse&) {
    for (auto& entry : progress.backupDatas) entry.DeleteLocal();
    PutUpPausePanel();
    onSuccess({});
  };
  ClientData().Post("/backup", progress, letGo, onFailed);
}

// The whole answer is understood before anything changes, and reaches the disk as a whole.
static void TakeOver(const std::vector<BackupData>& entries) {
  const int gems = PlayerData::GetGem();
  for (auto& entry : entries) entry.Restore();
  PutUpPausePanel();
  DebugLog::Log("PlayerGem before restore: ", gems, ", after restore: ", PlayerData::GetGem());
}

static void Restore(const std::string& backupDataId, const ThenTake<Arrived>& onSuccess,
                    const Then& onFailed) {
  ThenTake<RestoreDataResponse> take = [=](const RestoreDataResponse& answer) {
    if (answer.backupDatas.empty()) return onFailed();
    TakeOver(answer.backupDatas);
    onSuccess({});
  };
  const ExtendedRequest request;
  ClientData().Get(
      "/restore", Queries{{"backupDataId", backupDataId}, {"deviceId", request.deviceId}, {"os", request.os}},
      take, onFailed);
}

void AnswerBackups(IBackupClient& backups) {
  backups.Backup.answer = Backup;
  backups.Restore.answer = Restore;
}

}  // namespace quorvel
