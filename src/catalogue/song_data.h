// The catalogue: all songs in order, their mods, which week follows which, and the events of a season.
#pragma once
#include "catalogue/song.h"
#include "content/shop_data.h"
#include "core/servers/server_records.h"

namespace quorvel {

struct EventDataMaster;  // whoever makes a catalogue, or looks into its events, includes catalogue/events.h

// Which weeks follow a week, and which of them its end opens.
struct WeekRelationship : Record {
  std::string weekId;
  std::vector<std::string> nextWeeksId, previousWeeksId, nextWeeksIdCanUnlock;
  FIELDS(WeekRelationship, Record, weekId, nextWeeksId, previousWeeksId, nextWeeksIdCanUnlock)
};

struct ModInfo : Record {
  std::string modId, modName;
  Icon icon;
  std::vector<std::string> tags, listWeekId;
  FIELDS(ModInfo, Record, modId, modName, icon, tags, listWeekId)
};

// A singer's head, with the song that first brought it.
struct CharacterIconData {
  Icon sprite;
  std::string iconId, songName, singer, songId, weekId, modId;
};

struct SongData : Asset, Record {
  static constexpr bool hasUnlistedFields = true;
  ~SongData() override;

  std::vector<Song> listSong;
  std::vector<std::string> listNewSongsID, listHotSongsID;
  std::vector<WeekRelationship> weeksRelationships;
  std::vector<ModInfo> modInfos;
  std::string cloudSongDataUrl, cloudSongDataBackupUrl;  // of a newer catalogue
  std::string cloudSongDataGamePackageId, cloudSongDataGameVersion;
  float bundleFileSize = 0;  // MB
  int buildVersion = 0, numSongBuild = 0;
  std::string songDataVersion = "4.0";
  std::vector<EventDataMaster> eventDataMasters;
  std::vector<RawCloudAdsBanner> localAdsBanners;  // our own news for the menu
  ShopData shopData;                               // empty: the game's own counts
  // What other versions of the game find here. This one only hands it on.
  Song tempSong;
  std::vector<EventDataMaster> eventData;

  FIELDS(SongData, Record, listSong, listNewSongsID, listHotSongsID, weeksRelationships, modInfos,
         cloudSongDataUrl, cloudSongDataBackupUrl, cloudSongDataGamePackageId, cloudSongDataGameVersion,
         bundleFileSize, buildVersion, numSongBuild, songDataVersion, eventDataMasters, localAdsBanners,
         shopData, tempSong, eventData)

  // The songs as lists share them: each keeps this catalogue alive.
  static SongPtrs SongsOf(const std::shared_ptr<SongData>& catalogue);

  std::string CloudSongDataUrl() const;
  std::string CloudSongDataBackupUrl() const;
  std::string CloudSongDataAdsUrl() const;
  const std::string& SongDataVersion() const { return songDataVersion; }
  std::vector<Song> listSongOffline(Difficulty difficulty) const;  // sung without a download; all, if none is

  // ---- singers' heads: the players' avatars ----
  const std::vector<CharacterIconData>& CharacterIconDatas();
  std::vector<Icon> CharacterIcons();
  Icon GetCharacterIcon(Id iconId);  // the first one for an id that is unknown

  // ---- downloads ----
  static std::filesystem::path AbsoluteCachedSongDataAssetPath();  // where a newer catalogue is kept
  static std::filesystem::path AbsoluteCachedSongDataAdsAssetPath();
  static constexpr const char* ResourceCachedSongDataAssetPath = "Cached/SongData/cachedSongData";
  static constexpr const char* ResourceCachedSongDataAdsAssetPath = "Cached/SongDataAds/cachedSongDataAds";
  static bool IsExpired();
  static bool IsSongDataAdsExpired();
  void ClearExpiredSongAssets() const;
  void ClearAllCachedAssets() const;

 private:
  void AddCharacterIcon(const Icon& icon, const Song& song);
  std::vector<CharacterIconData> characterIcons_;
};
using SongDataPtr = std::shared_ptr<SongData>;

}  // namespace quorvel
