// Songs that players share. Their fields are named as servers send them.
#pragma once
#include "charts/level_data.h"
#include "core/modes.h"
#include "online/client/server_events.h"

namespace quorvel {

class CloudSong : public Record, public CloudSongFiles {
 public:
  std::string identifier;  // names its folder on the device, too
  std::string songName, songId;
  std::string playerId;                     // who shares it
  std::string easyUrl, normalUrl, hardUrl;  // of the charts
  std::string audioUrl, voiceUrl;

  FIELDS(CloudSong, Record, identifier, songName, songId, playerId, easyUrl, normalUrl, hardUrl, audioUrl,
         voiceUrl)

  quorvel::SongEvent SongEvent;  // for which it is sung; an empty one: for none

  std::string GetChartUrl(Difficulty difficulty) const;
  std::string GetChartPath(Difficulty difficulty) const;
  std::string GetInstPath() const override;
  std::string GetVoicesPath() const override;

  // One file after the other. The chart comes last, and is handed on.
  void DownloadFiles(Difficulty difficulty, std::function<void(const std::string& chart)> onFinished,
                     std::function<void()> onFailed) const;
};
using CloudSongPtr = std::shared_ptr<CloudSong>;

}  // namespace quorvel
