// Where a song's bundle is downloaded from, and where it is kept on the device: one for each difficulty.
#pragma once
#include <filesystem>
#include <vector>

#include "core/difficulty.h"

namespace quorvel {

struct SongUrl : Record {
  Difficulty difficultMode = Difficulty::normal;
  std::string assetUrl, backupAssetUrl;  // on the main and the second content server

  bool HasBackupUrl() const { return !backupAssetUrl.empty(); }
  bool IsValid() const { return !assetUrl.empty() || HasBackupUrl(); }

  // Empty for an id that is no plain file name: ids come from downloaded catalogues.
  static std::filesystem::path GetCachedFilePath(const std::string& songId, Difficulty difficulty);
  void DeleteCachedFile(const std::string& songId) const;

  FIELDS(SongUrl, Record, difficultMode, assetUrl, backupAssetUrl)
};

// A difficulty without a bundle of its own is played with the normal one.
struct SongUrlCollection : Record {
  std::vector<SongUrl> songUrls;

  std::string GetAssetUrl(Difficulty difficulty) const;
  std::string GetBackupAssetUrl(Difficulty difficulty) const;
  std::vector<std::string> AssetUrls() const;  // of all difficulties, as the next two
  std::vector<std::string> BackupAssetUrls() const;
  std::vector<std::string> AllUrls() const;  // each once
  std::string GetPathWithDifficultySuffix(const std::string& base, Difficulty difficulty) const;

  std::filesystem::path GetCachedFilePath(const std::string& songId, Difficulty difficulty) const;
  void DeleteCachedFiles(const std::string& songId) const;

  FIELDS(SongUrlCollection, Record, songUrls)

 private:
  std::vector<std::string> Urls(std::string SongUrl::*server) const;
  const SongUrl* Find(Difficulty difficulty) const;
  Difficulty Used(Difficulty difficulty) const;
};

}  // namespace quorvel
