#include <algorithm>
#include <ranges>

#include "content/look_kinds.h"
#include "core/debug_log.h"
#include "core/values/binary_file_store.h"
#include "core/values/player_data.h"
#include "online/client/cloud_function.h"
#include "online/client/player_pp_system.h"
#include "online/client/server_clients.h"

namespace quorvel {

static CloudFunction ClientData() {
  return {GameConfig.CLOUD_FUNCTIONS_URL, "clientData", GameConfig.CLIENT_DATA_TOKEN};
}

static void PassOnLooks() {
  for (const LookKind& kind : lookKinds) kind.PassOn();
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
    PassOnLooks();
    onSuccess({});
  };
  ClientData().Post("/backup", progress, letGo, onFailed);
}

// ---- songs with their performance points, or with how often they were sung ----

static constexpr std::string_view points = "_AllSongPP.dat", counts = "_NumTimePlaySongData.dat";

static bool HoldsSongs(const std::string& key) { return key.ends_with(points) || key.ends_with(counts); }

// Of two numbers for one song the larger counts. Whoever hands on the id of a backup may have written it
// himself, so that what comes has its limits.
static void RestoreSongs(const BackupData& entry) {
  constexpr std::size_t mostSongs = 10'000;
  constexpr int most = 1'000'000;
  const std::string list = entry.key.substr(0, entry.key.rfind(".dat"));
  auto load = [&] { return BinaryFileStore::Load<ListPlayerPPData>(list).value_or(ListPlayerPPData()); };
  const ListPlayerPPData here = load();
  entry.Restore();
  ListPlayerPPData all = load();
  auto& songs = all.listPlayerPP;
  songs.resize(std::min(songs.size(), mostSongs));
  for (auto& song : songs) song.pp = std::clamp(song.pp, 0, most);
  for (auto& song : here.listPlayerPP) all.KeepBest(song.songId, song.pp);
  std::ranges::stable_sort(songs, std::greater(), &PlayerPPData::pp);
  BinaryFileStore::Save(all, list);

  if (!entry.key.ends_with(points)) return;
  const std::string table = entry.key.substr(0, entry.key.size() - points.size());
  for (auto& song : songs | std::views::take(std::max(0, GameConfig.TOP_PP_EACH_PLAYER)))
    PlayerPPSystem::IsNewTopPP(table, song.songId, song.pp);
}

// ---- moving ----

// The whole answer is understood before anything changes, and reaches the disk as a whole.
static void TakeOver(const std::string& backupDataId, const std::vector<BackupData>& entries) {
  const int gems = PlayerData::GetGem();
  for (auto& entry : entries) HoldsSongs(entry.key) ? RestoreSongs(entry) : entry.Restore();
  if (Kept<std::string>(waitingKey) == backupDataId) Preferences::The().Delete(waitingKey);
  PassOnLooks();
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
