#include "online/client/application_server.h"

#include "core/debug_log.h"
#include "core/game_config.h"
#include "engine/store/files.h"

namespace quorvel {

IApplicationServer* ApplicationServerHost::Server() {
  if (!server && GameConfig.IS_ENABLE_ONLINE_MODE != 0) server = std::make_unique<MockApplicationServer>();
  if (!server) DebugLog::LogWarning("There is no server: online features are off");
  return server.get();
}

void MockApplicationServer::GetFavoriteCloudSongs(
    const GetFavoriteCloudSongsRequest&, std::function<void(const GetFavoriteCloudSongsResponse&)> onSuccess,
    Then) {
  DebugLog::Log("MockApplicationServer: GetFavoriteCloudSongs called");
  onSuccess({});
}

void MockApplicationServer::OnPlayedCloudSong(const PlayedCloudSongRequest&) {
  DebugLog::Log("MockApplicationServer: OnPlayedCloudSong called");
}

void MockApplicationServer::DownloadPublicFile(const std::string&, const std::string& localPath,
                                               std::function<void(const std::string&)> onSuccess,
                                               Then onFailed) {
  DebugLog::Log("MockApplicationServer: DownloadPublicFile called");
  if (auto text = ReadFile(localPath)) return onSuccess(*text);
  DebugLog::LogWarning("MockApplicationServer: File not found locally: " + localPath);
  onFailed();
}

}  // namespace quorvel
