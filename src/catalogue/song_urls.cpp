/*
 * Picks the bundle of a song for a difficulty and names the file that keeps it. Find makes the
 * choice, and the URL, the path and the suffix follow from it, so a difficulty that falls back to
 * normal also shares normal's file on the device. Deleting goes through the entries themselves
 * instead.
 */
#include "catalogue/song_urls.h"

#include <algorithm>

#include "core/common_utils.h"
#include "core/values/local_file_system.h"

namespace quorvel {

std::filesystem::path SongUrl::GetCachedFilePath(const std::string& songId, Difficulty difficulty) {
  // An id with a path in it could lead out of the bundles folder.
  if (!IsFileName(songId)) return {};
  return DataFolder() / "bundles" / (songId + CommonUtils::GetDifficultySuffix(difficulty));
}

void SongUrl::DeleteCachedFile(const std::string& songId) const {
  LocalFileSystem::DeleteFile(GetCachedFilePath(songId, difficultMode));
}

const SongUrl* SongUrlCollection::Find(Difficulty difficulty) const {
  auto entryOf = [&](Difficulty wanted) -> const SongUrl* {
    auto found = std::ranges::find(songUrls, wanted, &SongUrl::difficultMode);
    return found == songUrls.end() ? nullptr : &*found;
  };
  const SongUrl* own = entryOf(difficulty);
  // An entry without any URL counts as missing. The normal entry is returned even if it has no URL
  // either, and null if there is no such entry, so callers must expect both. The pointer lasts
  // until songUrls changes.
  return own && own->IsValid() ? own : entryOf(Difficulty::normal);
}

Difficulty SongUrlCollection::Used(Difficulty difficulty) const {
  const SongUrl* entry = Find(difficulty);
  return entry ? entry->difficultMode : Difficulty::normal;
}

std::string SongUrlCollection::GetAssetUrl(Difficulty difficulty) const {
  const SongUrl* entry = Find(difficulty);
  return entry ? entry->assetUrl : "";
}
std::string SongUrlCollection::GetBackupAssetUrl(Difficulty difficulty) const {
  const SongUrl* entry = Find(difficulty);
  return entry ? entry->backupAssetUrl : "";
}

std::vector<std::string> SongUrlCollection::Urls(std::string SongUrl::*server) const {
  std::vector<std::string> urls;
  for (auto& entry : songUrls)
    if (!(entry.*server).empty()) urls.push_back(entry.*server);
  return urls;
}
std::vector<std::string> SongUrlCollection::AssetUrls() const { return Urls(&SongUrl::assetUrl); }
std::vector<std::string> SongUrlCollection::BackupAssetUrls() const { return Urls(&SongUrl::backupAssetUrl); }

std::vector<std::string> SongUrlCollection::AllUrls() const {
  std::vector<std::string> all;
  // The main server's URLs come first, and a URL on both lists keeps that earlier place.
  for (auto& urls : {AssetUrls(), BackupAssetUrls()})
    for (auto& url : urls)
      if (std::ranges::find(all, url) == all.end()) all.push_back(url);
  return all;
}

std::string SongUrlCollection::GetPathWithDifficultySuffix(const std::string& base,
                                                           Difficulty difficulty) const {
  return base + CommonUtils::GetDifficultySuffix(Used(difficulty));
}

std::filesystem::path SongUrlCollection::GetCachedFilePath(const std::string& songId,
                                                           Difficulty difficulty) const {
  return SongUrl::GetCachedFilePath(songId, Used(difficulty));
}

void SongUrlCollection::DeleteCachedFiles(const std::string& songId) const {
  // Each entry deletes the file of its own difficulty; one without a URL has no file of its own.
  for (auto& entry : songUrls)
    if (entry.IsValid()) entry.DeleteCachedFile(songId);
}

}  // namespace quorvel
