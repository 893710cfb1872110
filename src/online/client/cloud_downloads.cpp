// How the files of shared songs come onto this device.
#include "online/client/application_server.h"
#include "online/client/cloud_resource.h"
#include "online/client/cloud_song.h"

namespace quorvel {

static Answer<std::optional<std::string>> Fetch(std::vector<CloudFileRecord> files) {
  std::optional<std::string> text;
  for (const CloudFileRecord& file : files) {
    text.reset();
    if (file.LocalPath.empty()) break;
    text = co_await Ask(ApplicationServerHost::Server().DownloadPublicFile, file.Url, file.LocalPath);
    if (!text) break;
  }
  co_return text;
}

Answer<std::optional<std::string>> CloudSong::DownloadFiles(Difficulty difficulty) const {
  std::vector<CloudFileRecord> files = CloudFiles();
  if (!audioUrl.empty()) files.push_back({identifier, audioUrl, GetInstPath()});
  if (!voiceUrl.empty()) files.push_back({identifier, voiceUrl, GetVoicesPath()});
  files.push_back({identifier, GetChartUrl(difficulty), GetChartPath(difficulty)});
  return Fetch(std::move(files));
}

static Answer<bool> Download(std::string url, std::string path) {
  if (path.empty()) co_return false;
  const auto text = co_await Ask(ApplicationServerHost::Server().DownloadPublicFile, url, path);
  co_return text.has_value();
}
Answer<bool> CloudResource::DownloadBundle() const { return Download(url_, GetLocalBundlePath()); }

}  // namespace quorvel
