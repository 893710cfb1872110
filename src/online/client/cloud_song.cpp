/*
 * Works out what the record of a shared song means on this device: names fit to show, the
 * difficulties on offer and the places of its files. Local paths start from the identifier, which
 * must pass as a file name; otherwise the folder is empty, and so is each path built on it. Web
 * addresses are handed out as the record has them, and an empty one means that there is no such
 * file.
 */
#include "online/client/cloud_song.h"

#include "core/format.h"
#include "core/texts/text_utils.h"
#include "engine/store/files.h"
#include "online/client/cloud_resource.h"

namespace quorvel {

std::string CloudSong::DisplayName() const { return TextUtils::ToLine(songName); }
std::string CloudSong::OwnerDisplayName() const {
  // Cuts at the first @. Without one, find gives npos and substr keeps the whole text.
  return TextUtils::ToLine(std::string_view(owner).substr(0, owner.find('@')));
}

std::vector<Difficulty> CloudSong::GetDifficulties() const {
  std::vector<Difficulty> offered;
  for (Difficulty difficulty : {Difficulty::easy, Difficulty::normal, Difficulty::hard})
    if (!GetChartUrl(difficulty).empty()) offered.push_back(difficulty);
  return offered;
}

bool CloudSong::IsUsingCharacter() const {
  return !character.IsDefault() && character.AssetId() != SongCharacter().AssetId();
}

AdsCloudSong CloudSong::ToAdsCloudSong() const {
  AdsCloudSong watched;
  watched.identifier = identifier;
  // One ad less is owed: 3 becomes 2, and 0 stays 0 instead of turning negative.
  watched.requireAds = std::max(requireAds - 1, 0);
  return watched;
}

// ---- its files ----

std::filesystem::path CloudSong::GetMusicDataFolder(const std::string& identifier) {
  return IsFileName(identifier) ? DataFolder() / "cache/MusicData" / identifier : "";
}

static std::string PathOf(const CloudSong& song, const std::string& file) {
  const auto folder = CloudSong::GetMusicDataFolder(song.identifier);
  return folder.empty() ? "" : folder / file;
}

static std::string SoundFile(const std::string& name, const std::string& url) {
  // Looks for mp3 anywhere in the address, not just at its end. Whatever lacks it, an empty
  // address too, is stored as .ogg.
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

std::vector<CloudFileRecord> CloudSong::CloudFiles() const {
  std::vector<CloudFileRecord> files{
      CloudResource(character).GetCloudFiles(), CloudResource(stage).GetCloudFiles(),
      CloudResource(girlFriend).GetCloudFiles(), CloudResource(opponent).GetCloudFiles()};
  // Records without an address have nothing to fetch, so the result may be shorter than four or
  // empty.
  std::erase_if(files, [](auto& file) { return file.Url.empty(); });
  return files;
}

}  // namespace quorvel
