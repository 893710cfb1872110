// The clients of our servers' functions. Whoever asks a server does so through ApplicationClient.
#pragma once
#include "online/client/application_server.h"
#include "online/client/base_api_client.h"

namespace quorvel {

void ConnectToServers();  // reads where they are, and hangs the clients in

class ServerTimeClient : public IServerTimeClient, BaseApiClient {
 public:
  void GetServerTime(ThenTake<GetServerTimeResponse> onSuccess, Then onFailed) override;
};

// clang-format off
class LeaderboardClient : public ILeaderboardClient, BaseApiClient {
 public:
  void GetGameModeLeaderboard(const GetGameModeLeaderboardRequest& request, ThenTake<GetGameModeLeaderboardResponse> onSuccess, Then onFailed) override;
  void PostGameModeScore(const PostGameModeScoreRequest& request, Then onSuccess, Then onFailed) override;
  void GetSongLeaderboard(const GetSongLeaderboardRequest& request, ThenTake<GetSongLeaderboardResponse> onSuccess, Then onFailed) override;
  void PostSongScore(const PostSongScoreRequest& request, Then onSuccess, Then onFailed) override;
  void GetTotalPPLeaderboard(const GetTotalPPLeaderboardRequest& request, ThenTake<GetTotalPPLeaderboardResponse> onSuccess, Then onFailed) override;
  void PostTotalPP(const PostTotalPPRequest& request, Then onSuccess, Then onFailed) override;
  void GetPlayerPPLeaderboard(const GetPlayerPPLeaderboardRequest& request, ThenTake<GetPlayerPPLeaderboardResponse> onSuccess, Then onFailed) override;
  void PostPlayerPP(const PostPlayerPPRequest& request, Then onSuccess, Then onFailed) override;
  void GetLeaderboard(const GetLeaderboardRequest& request, ThenTake<GetLeaderboardResponse> onSuccess, Then onFailed) override;
  void PostLeaderboard(const PostLeaderboardRequest& request, Then onSuccess, Then onFailed) override;
};

class PlayerInfoClient : public IPlayerInfoClient, BaseApiClient {
 public:
  void GetPlayerInfo(const GetPlayerInfoRequest& request, ThenTake<GetPlayerInfoResponse> onSuccess, Then onFailed) override;
  void PostPlayerInfo(const PostPlayerInfoRequest& request, Then onSuccess, Then onFailed) override;
  void UploadAvatar(const UploadAvatarRequest& request, ThenTake<UploadAvatarResponse> onSuccess, Then onFailed) override;
};
// clang-format on

class BackupClient : public IBackupClient, BaseApiClient {
 public:
  void Backup(const std::string& backupDataId, Then onSuccess, Then onFailed) override;
  void Restore(const std::string& backupDataId, Then onSuccess, Then onFailed) override;
};

class SupporterClient : public ISupporterClient, BaseApiClient {
 public:
  void SendFeedback(const SendFeedbackRequest& request, ThenTake<SendFeedbackResponse> onSuccess,
                    Then onFailed) override;
  void FollowUs(const FollowUsRequest& request, ThenTake<FollowUsResponse> onSuccess, Then onFailed) override;
  void Subscribe(ThenTake<GeneralResponse> onSuccess, Then onFailed) override;
  void Unsubscribe(ThenTake<GeneralResponse> onSuccess, Then onFailed) override;
  void GetUserInformation(ThenTake<GetUserInformationResponse> onSuccess, Then onFailed) override;
};

class AdsBannerClient : public IAdsBannerClient, BaseApiClient {
 public:
  void GetBanners(ThenTake<CloudAdsBannerCollection> onSuccess, Then onFailed) override;
  void OnBannerClicked(const OnAdsBannerClickedRequest& request) override;
  void OnBannerViewed(const OnAdsBannerViewedRequest& request) override;
  void SubmitBannerEvents(const AdsBannerEventRequest& request) override;
};

// Events with songs (server_events.h), for the application server. They are where the banners are.
class EventServerClient : BaseApiClient {
 public:
  static void Answer(IEventServer& events);
};

}  // namespace quorvel
