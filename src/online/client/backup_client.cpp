#include "core/debug_log.h"
#include "core/servers/http_results.h"
#include "core/step_routine_runner.h"
#include "core/values/player_data.h"
#include "engine/objects/json_tree.h"
#include "online/client/cloud_function.h"
#include "online/client/parcel.h"
#include "online/client/server_clients.h"

namespace quorvel {

static CloudFunction ClientData() {
  return {GameConfig.CLOUD_FUNCTIONS_URL, "clientData", GameConfig.CLIENT_DATA_TOKEN};
}

// Two tries at once could end in two ways.
class Turn {
 public:
  static bool IsFree() { return !isTaken_; }
  Turn() { isTaken_ = true; }
  ~Turn() { isTaken_ = false; }
  Turn(const Turn&) = delete;

 private:
  static inline bool isTaken_ = false;
};

// ---- to a server ----

enum class Taken { yes, no, neverHeard, unknown };

static Answer<Taken> Send(BackupDataCollection parcel) {
  const CloudFunction server = ClientData();
  if (!server.isOn || server.host.empty()) co_return Taken::neverHeard;
  Routine request = WebHttpClient::Post(server.Url("/backup"), parcel, server.Access());
  co_await request;
  if (auto* error = request.Item<HttpErrorResult>())
    co_return error->isSent ? Taken::unknown : Taken::neverHeard;
  const auto answer = request.TakeItem<HttpSuccessResult>();
  const std::string success = ReadJsonTree(answer.text).root["success"].Json();
  if (success == "false") co_return Taken::no;
  co_return success == "true" && answer.status < 400 ? Taken::yes : Taken::unknown;
}

// Progress that a server may have got does not come back by itself, or there would be two of it.
static Answer<Taken> Deliver(bool isFirstTry) {
  const Taken taken = co_await Send(Parcel::Waiting());
  if (taken == Taken::yes) Parcel::Drop();
  if (taken == Taken::no || (isFirstTry && taken == Taken::neverHeard)) Parcel::Return();
  co_return taken;
}

// Until the server has said what became of it.
static Routine DeliverWhatWaits() {
  constexpr float longest = 300;
  for (float pause = 5; Parcel::IsAnyWaiting(); pause = std::min(2 * pause, longest)) {
    co_await RealSeconds(pause);
    co_await Until([] { return Turn::IsFree(); });
    const Turn turn;
    if (Parcel::IsAnyWaiting()) co_await Deliver(false);
  }
}

static void SendAgainLater() {
  static RoutineHandle running;
  if (!running && Parcel::IsAnyWaiting()) running = StepRoutineRunner::Instance().Run(DeliverWhatWaits());
}

// ---- from a server ----

// None: nobody knows what it has. No entries: nothing waits there for this device.
static Answer<std::optional<std::vector<BackupData>>> Fetch(std::string backupDataId) {
  const CloudFunction server = ClientData();
  if (!server.isOn || server.host.empty()) co_return std::nullopt;
  const ExtendedRequest who;
  Routine request =
      WebHttpClient::Get(server.Url("/restore"), server.Access(),
                         Queries{{"backupDataId", backupDataId}, {"deviceId", who.deviceId}, {"os", who.os}});
  co_await request;
  if (auto* error = request.Item<HttpErrorResult>()) {
    if (error->status != 404) co_return std::nullopt;
    co_return std::vector<BackupData>();
  }
  try {
    const auto answer = FromJson<RestoreDataResponse>(request.Item<HttpSuccessResult>()->text);
    co_return answer ? std::optional(answer->backupDatas) : std::nullopt;
  } catch (const std::exception& error) {
    DebugLog::LogError("JSON parse error: ", error.what());
    co_return std::nullopt;
  }
}

// ---- what players ask for ----

// Both ways begin with a parcel that still waits here, as nobody knows where its progress is.
static Answer<bool> IsNothingLeftBehind() {
  if (Parcel::IsAnyWaiting()) co_await Deliver(false);
  co_return !Parcel::IsAnyWaiting();
}

// What waits at the server goes along: two parcels under one id would be hard to follow.
static Answer<bool> MoveAway(std::string backupDataId) {
  if (!co_await IsNothingLeftBehind()) co_return false;
  const auto earlier = co_await Fetch(backupDataId);
  if (!earlier) co_return false;
  Parcel::Unpack(*earlier);

  DebugLog::Log("Backing up PlayerGem: ", PlayerData::GetGem());
  Parcel::Pack(backupDataId);
  co_await EndOfFrame();
  Preferences::The().Save();  // or a power cut could bring back what a server has
  if (!Preferences::The().AreKept()) {
    Parcel::Return();
    co_return false;
  }
  co_return co_await Deliver(true) == Taken::yes;
}

static Answer<bool> BringBack(std::string backupDataId) {
  if (!co_await IsNothingLeftBehind()) co_return false;
  const auto entries = co_await Fetch(backupDataId);
  if (!entries || entries->empty()) co_return false;
  const int gems = PlayerData::GetGem();
  Parcel::Unpack(*entries);
  DebugLog::Log("PlayerGem before restore: ", gems, ", after restore: ", PlayerData::GetGem());
  co_return true;
}

template <Answer<bool> (*way)(std::string)>
static Routine Move(std::string backupDataId, ThenTake<Arrived> onSuccess, Then onFailed) {
  co_await Until([] { return Turn::IsFree(); });
  bool isDone = false;
  {
    const Turn turn;
    isDone = co_await way(backupDataId);
  }
  SendAgainLater();
  isDone ? onSuccess({}) : onFailed();
}

template <Answer<bool> (*way)(std::string)>
static void AnswerBy(ServerCall<Arrived(std::string)>& question) {
  question.answer = [](const std::string& backupDataId, const ThenTake<Arrived>& onSuccess,
                       const Then& onFailed) {
    StepRoutineRunner::Instance().Run(Move<way>(backupDataId, onSuccess, onFailed));
  };
}

bool IsProgressOnItsWay() { return Parcel::IsAnyWaiting(); }

void AnswerBackups(IBackupClient& backups) {
  AnswerBy<MoveAway>(backups.Backup);
  AnswerBy<BringBack>(backups.Restore);
  SendAgainLater();
}

}  // namespace quorvel
