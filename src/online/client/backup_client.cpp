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

// The id under which progress still waits that has left this device.
static constexpr const char* waitingKey = "WaitingProgressKey";

// It moves: once the server has it, it is gone from this device, so that nobody has it twice.
static void Send(const std::string& backupDataId, const ThenTake<Arrived>& onSuccess, const Then& onFailed) {
  BackupDataCollection progress;
  progress.backupDatas = BackupData::OfAllProgress();
  progress.backupDataId = backupDataId;
  DebugLog::Log("Backing up PlayerGem: ", PlayerData::GetGem());

  ThenTake<GeneralResponse> letGo = [progress, onSuccess](const GeneralResponse&) {
    for (auto& entry : progress.backupDatas) entry.DeleteLocal();
    Keep(waitingKey, progress.backupDataId);
    PutUpPausePanel();
    onSuccess({});
  };
  ClientData().Post("/backup", progress, letGo, onFailed);
}

// The whole answer is understood before anything changes, and reaches the disk as a whole.
static void TakeOver(const std::string& backupDataId, const std::vector<BackupData>& entries) {
  const int gems = PlayerData::GetGem();
  for (auto& entry : entries) entry.Restore();
  if (Kept<std::string>(waitingKey) == backupDataId) Preferences::The().Delete(waitingKey);
  PutUpPausePanel();
  DebugLog::Log("PlayerGem before restore: ", gems, ", after restore: ", PlayerData::GetGem());
}

static void Fetch(const std::string& backupDataId, ThenTake<RestoreDataResponse> take, const Then& onFailed) {
  const ExtendedRequest request;
  ClientData().Get(
      "/restore", Queries{{"backupDataId", backupDataId}, {"deviceId", request.deviceId}, {"os", request.os}},
      std::move(take), onFailed);
}

static void Restore(const std::string& backupDataId, const ThenTake<Arrived>& onSuccess,
                    const Then& onFailed) {
  auto take = [=](const RestoreDataResponse& answer) {
    if (answer.backupDatas.empty()) return onFailed();
    TakeOver(backupDataId, answer.backupDatas);
    onSuccess({});
  };
  Fetch(backupDataId, take, onFailed);
}

// A server keeps the last progress that it gets under an id. What still waits there comes back first, and
// goes with the rest.
static void Backup(const std::string& backupDataId, const ThenTake<Arrived>& onSuccess,
                   const Then& onFailed) {
  if (Kept<std::string>(waitingKey) != backupDataId) return Send(backupDataId, onSuccess, onFailed);
  auto sendAll = [=](const RestoreDataResponse& waiting) {
    TakeOver(backupDataId, waiting.backupDatas);
    Send(backupDataId, onSuccess, onFailed);
  };
  Fetch(backupDataId, sendAll, onFailed);
}

void AnswerBackups(IBackupClient& backups) {
  backups.Backup.answer = Backup;
  backups.Restore.answer = Restore;
}

}  // namespace quorvel
