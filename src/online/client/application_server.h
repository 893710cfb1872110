// The server through which players meet and share songs.
#pragma once
#include "online/client/cloud_song.h"

namespace quorvel {

struct GetFavoriteCloudSongsRequest {
  std::vector<std::string> identifiers;
};
struct GetFavoriteCloudSongsResponse {
  std::vector<CloudSongPtr> songs;
};
struct PlayedCloudSongRequest {
  std::string identifier, ownerId, songId;
};

struct TopPlayer {  // of the board of trophies
  int rank = 0;
  std::string playerId, name;
  int trophy = 0;
  std::string avatarId, frameId;
};

class IApplicationServer {
 public:
  using Then = std::function<void()>;

  virtual ~IApplicationServer() = default;
  virtual void GetFavoriteCloudSongs(const GetFavoriteCloudSongsRequest& request,
                                     std::function<void(const GetFavoriteCloudSongsResponse&)> onSuccess,
                                     Then onFailed) = 0;
  virtual void OnPlayedCloudSong(const PlayedCloudSongRequest& request) = 0;
  // The file is at its path, and its text is handed on.
  virtual void DownloadPublicFile(const std::string& url, const std::string& localPath,
                                  std::function<void(const std::string& text)> onSuccess, Then onFailed) = 0;
};

// Answers in place of a server: nobody shares anything, but what lies on the device can be used.
class MockApplicationServer : public IApplicationServer {
 public:
  void GetFavoriteCloudSongs(const GetFavoriteCloudSongsRequest& request,
                             std::function<void(const GetFavoriteCloudSongsResponse&)> onSuccess,
                             Then onFailed) override;
  void OnPlayedCloudSong(const PlayedCloudSongRequest& request) override;
  void DownloadPublicFile(const std::string& url, const std::string& localPath,
                          std::function<void(const std::string& text)> onSuccess, Then onFailed) override;
};

struct ApplicationServerHost {
  static IApplicationServer* Server();  // none while online mode is off
  static inline std::unique_ptr<IApplicationServer> server;
};

}  // namespace quorvel
