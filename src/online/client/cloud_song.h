// Songs that players share. Their fields are named as servers send them.
#pragma once
#include "charts/level_data.h"
#include "core/modes.h"
#include "online/client/server_events.h"

namespace quorvel {

class CloudSong : public Record, public CloudSongFiles {
 public:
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

  FIELDS(CloudSong, Record, identifier, owner, songName, songId, playerId, like, dislike, easyUrl, normalUrl,
         hardUrl, audioUrl, voiceUrl, creatd, character, stage, opponent, girlFriend)

  quorvel::SongEvent SongEvent;  // for which it is sung; an empty one: for none

  std::string GetChartUrl(Difficulty difficulty) const;
  std::string GetChartPath(Difficulty difficulty) const;
  std::string GetInstPath() const override;
  std::string GetVoicesPath() const override;

  // One file after the other, and hands on the chart. None: one of them could not be had.
  Answer<std::optional<std::string>> DownloadFiles(Difficulty difficulty) const;
};
using CloudSongPtr = std::shared_ptr<CloudSong>;

struct TrendingCloudSong : CloudSong {
  int totalPlayed = 0;

  FIELDS(TrendingCloudSong, CloudSong, totalPlayed)
};

}  // namespace quorvel
