#include "content/asset_client.h"

#include "ads/analytics_hub.h"
#include "content/web_http_client.h"
#include "core/debug_log.h"
#include "core/feature_storages.h"
#include "core/local_file_system.h"
#include "engine/objects/clock.h"

namespace quorvel {

// How fast which server is: "DownloadSongTime:contentquorvelexample:12MB".
static void CountDownload(const std::string& url, std::size_t bytes, double seconds) {
  const auto begin = url.find("//") + 2;
  std::string host = url.substr(begin, url.find('/', begin) - begin);
  std::erase(host, '.');
  AnalyticsHub::CustomGameEvents.SendDesignEvent(Key("DownloadSongTime:", host, ":", int(bytes >> 20), "MB"),
                                                 int(seconds));
}

// Fetches the file and writes it. An answer without content is no file.
static Routine Fetch(std::string url, std::filesystem::path path) {
  DebugLog::Log("START TO DOWNLOAD FILE: ", url, ", ", path.string());
  const double begun = Time().real;
  Routine answer = WebHttpClient::Get(url);
  while (co_await answer.Next())
    if (answer.Item<HttpProgress>()) co_yield *answer.LastItem();

  if (!answer.Item<HttpSuccessResult>()) {
    co_yield *answer.LastItem();
    co_return;
  }
  auto file = answer.TakeItem<HttpSuccessResult>();
  if (file.text.empty()) {
    co_yield HttpErrorResult{"Empty downloaded file!"};
    co_return;
  }
  CountDownload(url, file.text.size(), Time().real - begun);
  const bool isWritten = co_await LocalFileSystem::WriteBytes(path, std::move(file.text));
  if (isWritten) {
    CachedAssetStorage::SetCachedTime(DateTime::UtcNow(), url);
    co_yield HttpSuccessResult();
  } else {
    co_yield HttpErrorResult{"The downloaded file cannot be stored"};
  }
}

Routine AssetClient::Download(std::string fileUrl, std::filesystem::path path, int cachedHours,
                              std::string backupUrl) {
  if (cachedHours > 0 && LocalFileSystem::Exists(path)) {
    co_yield HttpProgress{1};
    co_yield HttpSuccessResult{"", true};
    co_return;
  }
  Routine download = Fetch(fileUrl, path);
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
  Routine backup = Fetch(backupUrl, path);
  while (co_await backup.Next()) co_yield *backup.LastItem();
}

}  // namespace quorvel
