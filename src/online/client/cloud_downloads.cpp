// How the files of shared songs come onto this device.
#include "online/client/application_server.h"
#include "online/client/cloud_resource.h"
#include "online/client/cloud_song.h"
#include "online/client/public_file.h"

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

static std::vector<CloudFileRecord> FilesOf(const CloudSong& song, Difficulty difficulty) {
  std::vector<CloudFileRecord> files = song.CloudFiles();
  if (!song.audioUrl.empty()) files.push_back({song.identifier, song.audioUrl, song.GetInstPath()});
  if (!song.voiceUrl.empty()) files.push_back({song.identifier, song.voiceUrl, song.GetVoicesPath()});
  files.push_back({song.identifier, song.GetChartUrl(difficulty), song.GetChartPath(difficulty)});
  return files;
}

Answer<std::optional<std::string>> CloudSong::DownloadFiles(Difficulty difficulty) const {
  return Fetch(FilesOf(*this, difficulty));
}

float CloudSong::DownloadedPart(Difficulty difficulty) const {
  const auto files = FilesOf(*this, difficulty);
  float there = 0;
  for (auto& file : files) there += FetchedPart(file.LocalPath);
  return there / float(files.size());
}

static Answer<bool> Download(std::string url, std::string path) {
  if (path.empty()) co_return false;
  const auto text = co_await Ask(ApplicationServerHost::Server().DownloadPublicFile, url, path);
  co_return text.has_value();
}
Answer<bool> CloudResource::DownloadBundle() const { return Download(url_, GetLocalBundlePath()); }

}  // namespace quorvel
