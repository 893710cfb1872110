// Songs that players share. Their fields are named as servers send them.
#pragma once
#include "charts/level_data.h"
#include "core/difficulty.h"
#include "core/values/cloud_song_records.h"
#include "core/values/game_config.h"
#include "online/client/server_events.h"

namespace quorvel {

struct CloudFileRecord;

// The lists in which players look for them.
ENUM(CloudSongHeaderType, All, Newest, Favorite, About, Hottest, Trending, Events)

class CloudSong : public Record, public CloudSongFiles {
 public:
  static constexpr bool hasUnlistedFields = true;  // what is below FIELDS is of this device
  static inline const int& DefaultRequireAds = GameConfig.Online.REQUIRE_ADS_TO_UNLOCK_CLOUD_SONG;

  std::string identifier;  // names its folder on the device, too
  std::string owner, songName, songId;
  std::string playerId;  // who shares it
  int like = 0, dislike = 0;
  std::string easyUrl, normalUrl, hardUrl;  // of the charts; empty: there is none
  std::string audioUrl, voiceUrl;
  std::string creatd;
  SongCharacter character = SongCharacter::Default();
  SongStage stage;
  SongOpponent opponent;
  SongGirlfriend girlFriend;
  int requireAds = DefaultRequireAds;  // still owed for it

  FIELDS(CloudSong, Record, identifier, owner, songName, songId, playerId, like, dislike, easyUrl, normalUrl,
         hardUrl, audioUrl, voiceUrl, creatd, character, stage, opponent, girlFriend, requireAds)

  quorvel::SongEvent SongEvent;                          // for which it is sung; an empty one: for none
  CloudSongHeaderType inTab = CloudSongHeaderType::All;  // where the player found it
  bool isFounded = false;                                // by a search
  bool isFavorite = false, isLiked = false, isDisliked = false;  // what the player thinks of it
  std::optional<Difficulty> chosen;                              // none: as GetDifficulties suggests

  std::string DisplayName() const;
  std::string OwnerDisplayName() const;  // never a whole address
  std::vector<Difficulty> GetDifficulties() const;
  bool IsUsingCharacter() const;              // it asks for a certain singer of ours
  bool RequiresAds() const { return false; }  // whatever is owed, shared songs are open to all
  bool IsPlayedInEvent() const { return false; }
  AdsCloudSong ToAdsCloudSong() const;  // to be remembered once an ad was watched for it

  // ---- its files. Who shares it chose the names: where one is no name for a folder, there is no path ----
  static std::filesystem::path GetMusicDataFolder(const std::string& identifier);
  std::string GetChartUrl(Difficulty difficulty) const;
  std::string GetChartPath(Difficulty difficulty) const;
  std::string GetInstPath() const override;
  std::string GetVoicesPath() const override;
  std::vector<CloudFileRecord> CloudFiles() const;  // the bundles of its singers and its stage

  // One file after the other, and hands on the chart. None: one of them could not be had.
  Answer<std::optional<std::string>> DownloadFiles(Difficulty difficulty) const;
  float DownloadedPart(Difficulty difficulty) const;  // by now, from 0 to 1
};
using CloudSongPtr = std::shared_ptr<CloudSong>;
using CloudSongs = std::vector<CloudSongPtr>;

struct TrendingCloudSong : CloudSong {
  int totalPlayed = 0;

  FIELDS(TrendingCloudSong, CloudSong, totalPlayed)
};

}  // namespace quorvel
