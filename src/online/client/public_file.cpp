#include "online/client/public_file.h"

#include "content/web_http_client.h"
#include "core/values/local_file_system.h"
#include "engine/objects/log.h"

namespace quorvel {

static bool IsOfTheWeb(const std::string& url) {
  return url.starts_with("https://") || url.starts_with("http://");
}

Answer<std::optional<std::string>> FetchPublicFile(std::string url, std::filesystem::path localPath,
                                                   std::size_t largest) {
  if (LocalFileSystem::Exists(localPath)) co_return co_await LocalFileSystem::ReadBytes(localPath);
  if (localPath.empty() || !IsOfTheWeb(url)) {
    LogError("nobody fetches " + WithoutSecrets(url));
    co_return std::nullopt;
  }
  Routine answer = WebHttpClient::GetFile(url, largest);
  co_await answer;
  if (!answer.Item<HttpSuccessResult>()) co_return std::nullopt;
  std::string text = answer.TakeItem<HttpSuccessResult>().text;
  // A network that wants its visitors to log in answers everything with a page of its own.
  if (text.empty() || text.starts_with('<')) co_return std::nullopt;
  const bool isKept = co_await LocalFileSystem::WriteBytes(localPath, text);
  if (!isKept) co_return std::nullopt;
  co_return text;
}

}  // namespace quorvel
