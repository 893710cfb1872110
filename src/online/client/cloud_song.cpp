#include "online/client/cloud_song.h"

#include "core/format.h"
#include "core/texts/text_utils.h"
#include "engine/store/files.h"
#include "online/client/application_server.h"

namespace quorvel {

static std::string PathOf(const CloudSong& song, const std::string& file) {
  if (!IsFileName(song.identifier)) return "";
  return DataFolder() / "cache/MusicData" / song.identifier / file;
}

static std::string SoundFile(const std::string& name, const std::string& url) {
  return name + (url.find("mp3") == url.npos ? ".ogg" : ".mp3");
}

std::string CloudSong::GetChartUrl(Difficulty difficulty) const {
  switch (difficulty) {
    case Difficulty::easy: return easyUrl;
    case Difficulty::normal: return normalUrl;
    case Difficulty::hard: return hardUrl;
    default: return "";
  }
}

std::string CloudSong::GetChartPath(Difficulty difficulty) const {
  return PathOf(*this, Format("note.{0}.json", std::string(NameOf(difficulty))));
}

std::string CloudSong::GetInstPath() const { return PathOf(*this, SoundFile("Inst", audioUrl)); }

std::string CloudSong::GetVoicesPath() const {
  return voiceUrl.empty() ? "" : PathOf(*this, SoundFile("Voices", voiceUrl));
}

struct CloudSongFile {
  std::string url, path;
};

static Answer<std::optional<std::string>> Fetch(std::vector<CloudSongFile> files) {
  std::optional<std::string> text;
  for (const CloudSongFile& file : files) {
    text = co_await Ask(ApplicationServerHost::Server().DownloadPublicFile, file.url, file.path);
    if (!text) break;
  }
  co_return text;
}

Answer<std::optional<std::string>> CloudSong::DownloadFiles(Difficulty difficulty) const {
  std::vector<CloudSongFile> files;
  if (!audioUrl.empty()) files.push_back({audioUrl, GetInstPath()});
  if (!voiceUrl.empty()) files.push_back({voiceUrl, GetVoicesPath()});
  files.push_back({GetChartUrl(difficulty), GetChartPath(difficulty)});
  return Fetch(std::move(files));
}

}  // namespace quorvel
