#include "content/asset_client.h"

#include <algorithm>
#include <map>

#include "ads/analytics_hub.h"
#include "content/web_http_client.h"
#include "core/debug_log.h"
#include "core/values/feature_storages.h"
#include "core/values/game_config.h"
#include "core/values/local_file_system.h"
#include "engine/assets/bundle_file.h"
#include "engine/objects/background.h"

namespace quorvel {

// How fast which server is: "DownloadSongTime:contentquorvelexample:12MB".
static void CountDownload(const std::string& url, std::size_t bytes, double seconds) {
  const auto begin = url.find("//") + 2;
  std::string host = url.substr(begin, url.find('/', begin) - begin);
  std::erase(host, '.');
  AnalyticsHub::CustomGameEvents.SendDesignEvent(Key("DownloadSongTime:", host, ":", int(bytes >> 20), "MB"),
                                                 int(seconds));
}

// The file as one server has it. While it takes long, the player is asked once whether to try the other one.
static Routine Ask(std::string url, bool hasOther) {
  const double begun = Time().real;
  const auto changes = std::make_shared<bool>(false);
  AssetClient::Question question;
  Routine answer = WebHttpClient::GetFile(url);
  while (!*changes && co_await answer.Next()) {
    if (!answer.Item<HttpProgress>()) continue;
    co_yield *answer.LastItem();
    const bool isSlow = Time().real - begun > GameConfig.TIME_WAIT_DOWNLOAD_TO_CHANGE_SERVER;
    if (hasOther && isSlow && !question)
      question = AssetClient::AskToChangeServer([changes] { *changes = true; });
  }
  if (answer.Item<HttpErrorResult>()) co_yield *answer.LastItem();
  if (answer.Item<HttpProgress>()) co_yield HttpErrorResult{"The player has changed to the other server"};
  if (!answer.Item<HttpSuccessResult>()) co_return;
  auto file = answer.TakeItem<HttpSuccessResult>();
  if (file.text.empty()) {
    co_yield HttpErrorResult{"Empty downloaded file!"};
    co_return;
  }
  CountDownload(url, file.text.size(), Time().real - begun);
  co_yield std::move(file);
}

// ---- what went wrong ----

static std::map<std::filesystem::path, NoFile>& Missing() {
  static std::map<std::filesystem::path, NoFile> files;
  return files;
}

NoFile AssetClient::WhyNot(const std::filesystem::path& file) {
  if (const auto missing = Missing().find(file); missing != Missing().end()) return missing->second;
  return LocalFileSystem::Exists(file) ? NoFile::content : NoFile::connection;
}

void AssetClient::Refuse(const std::filesystem::path& file) {
  if (!LocalFileSystem::Exists(file)) return;
  Missing()[file] = NoFile::content;
  LocalFileSystem::DeleteFile(file);
}

// ---- to the disk ----

// Beside the game. A network that wants its visitors to log in answers everything with a page of its own.
static std::optional<NoFile> Keep(const std::filesystem::path& path, std::string bytes) {
  const bool isBundle = BundleFile::IsMeant(bytes);
  try {
    const BundleFile bundle(std::move(bytes));
    return WriteFile(path, bundle.Bytes()) ? std::nullopt : std::optional(NoFile::disk);
  } catch (const std::exception& error) {
    LogError(path.filename().string() + ": " + error.what());
    return isBundle ? NoFile::content : NoFile::connection;
  }
}

static Routine Fetch(std::string url, std::filesystem::path path, bool hasOther) {
  DebugLog::Log("START TO DOWNLOAD FILE: ", WithoutSecrets(url), ", ", path.string());
  Missing().erase(path);
  Routine answer = Ask(url, hasOther);
  while (co_await answer.Next())
    if (!answer.Item<HttpSuccessResult>()) co_yield *answer.LastItem();
  if (!answer.Item<HttpSuccessResult>()) co_return;
  auto keeping = InBackground([path, bytes = answer.TakeItem<HttpSuccessResult>().text]() mutable {
    return Keep(path, std::move(bytes));
  });
  co_await Done(keeping);
  if (const auto problem = keeping.Result()) {
    Missing()[path] = *problem;
    co_yield HttpErrorResult{"The downloaded file cannot be kept"};
  } else {
    CachedAssetStorage::SetCachedTime(DateTime::UtcNow(), url);
    co_yield HttpSuccessResult();
  }
}

static Routine FetchFromEither(std::string url, std::filesystem::path path, std::string backupUrl) {
  Routine download = Fetch(url, path, !backupUrl.empty());
  while (co_await download.Next())
    if (!download.Item<HttpErrorResult>()) co_yield *download.LastItem();

  auto* error = download.Item<HttpErrorResult>();
  if (!error) co_return;
  DebugLog::LogError(error->message);
  if (backupUrl.empty()) {
    co_yield *error;
    co_return;
  }
  AnalyticsHub::CustomGameEvents.OnDownloadFromBackup(path.filename().string());
  Routine backup = Fetch(backupUrl, path, false);
  while (co_await backup.Next()) co_yield *backup.LastItem();
}

// ---- a file that several want at the same time comes once ----

namespace {
struct Underway {
  std::filesystem::path path;
  float progress = 0;
  std::shared_ptr<bool> hasCome = std::make_shared<bool>(false);  // outlasts it
};
}  // namespace
static std::vector<std::weak_ptr<Underway>> allUnderway;

static std::shared_ptr<Underway> FindUnderway(const std::filesystem::path& path) {
  std::erase_if(allUnderway, [](auto& each) { return each.expired(); });
  for (auto& each : allUnderway)
    if (auto underway = each.lock(); underway->path == path) return underway;
  return nullptr;
}

Routine AssetClient::Download(std::string fileUrl, std::filesystem::path path, int cachedHours,
                              std::string backupUrl) {
  std::shared_ptr<bool> hasJustCome;
  while (auto other = FindUnderway(path)) {
    const HttpProgress progress{other->progress};
    hasJustCome = other->hasCome;
    other.reset();
    co_yield progress;
    co_await NextFrame();
  }
  if ((cachedHours > 0 && LocalFileSystem::Exists(path)) || (hasJustCome && *hasJustCome)) {
    co_yield HttpProgress{1};
    co_yield HttpSuccessResult{"", true};
    co_return;
  }
  const auto own = std::make_shared<Underway>(Underway{path});
  allUnderway.push_back(own);
  Routine download = FetchFromEither(fileUrl, path, backupUrl);
  while (co_await download.Next()) {
    if (auto* progress = download.Item<HttpProgress>()) own->progress = progress->progress;
    *own->hasCome = download.Item<HttpSuccessResult>();
    co_yield *download.LastItem();
  }
}

}  // namespace quorvel
