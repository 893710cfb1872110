#include "content/asset_client.h"

#include "content/web_http_client.h"
#include "core/debug_log.h"
#include "core/feature_storages.h"
#include "core/local_file_system.h"

namespace quorvel {

// Fetches the file and writes it. An answer without content is no file.
static Routine Fetch(std::string url, std::filesystem::path path) {
  DebugLog::Log("START TO DOWNLOAD FILE: ", url, ", ", path.string());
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
  Routine backup = Fetch(backupUrl, path);
  while (co_await backup.Next()) co_yield *backup.LastItem();
}

}  // namespace quorvel
