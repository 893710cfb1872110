// The functions of our servers, as those who ask know them (core/servers/server_call.h).
#pragma once
#include "core/servers/leaderboard_records.h"
#include "core/servers/server_call.h"

namespace quorvel {

// clang-format off

struct IServerTimeClient : ServerPart {
  ServerCall<GetServerTimeResponse()> GetServerTime{this, "GetServerTime"};
};

// An entry that the server does not take is a failure.
struct ILeaderboardClient : ServerPart {
  ServerCall<GetGameModeLeaderboardResponse(GetGameModeLeaderboardRequest)> GetGameModeLeaderboard{this, "GetGameModeLeaderboard"};
  ServerCall<GeneralResponse(PostGameModeScoreRequest)> PostGameModeScore{this, "PostGameModeScore"};
  ServerCall<GetSongLeaderboardResponse(GetSongLeaderboardRequest)> GetSongLeaderboard{this, "GetSongLeaderboard"};
  ServerCall<Arrived(PostSongScoreRequest)> PostSongScore{this, "PostSongScore"};
  ServerCall<GetTotalPPLeaderboardResponse(GetTotalPPLeaderboardRequest)> GetTotalPPLeaderboard{this, "GetTotalPPLeaderboard"};
  ServerCall<Arrived(PostTotalPPRequest)> PostTotalPP{this, "PostTotalPP"};
  ServerCall<GetPlayerPPLeaderboardResponse(GetPlayerPPLeaderboardRequest)> GetPlayerPPLeaderboard{this, "GetPlayerPPLeaderboard"};
  ServerCall<Arrived(PostPlayerPPRequest)> PostPlayerPP{this, "PostPlayerPP"};
  ServerCall<GetLeaderboardResponse(GetLeaderboardRequest)> GetLeaderboard{this, "GetLeaderboard"};
  ServerCall<Arrived(PostLeaderboardRequest)> PostLeaderboard{this, "PostLeaderboard"};
};

// What others see of a player.
struct IPlayerInfoClient : ServerPart {
  ServerCall<GetPlayerInfoResponse(GetPlayerInfoRequest)> GetPlayerInfo{this, "GetPlayerInfo"};
  ServerCall<GeneralResponse(PostPlayerInfoRequest)> PostPlayerInfo{this, "PostPlayerInfo"};
  ServerCall<UploadAvatarResponse(UploadAvatarRequest)> UploadAvatar{this, "UploadAvatar"};
};

// Progress on its way to another device (core/values/backup_data.h).
struct IBackupClient : ServerPart {
  ServerCall<Arrived(std::string backupDataId)> Backup{this, "Backup"};
  ServerCall<Arrived(std::string backupDataId)> Restore{this, "Restore"};
};

struct ISupporterClient : ServerPart {
  ServerCall<SendFeedbackResponse(SendFeedbackRequest)> SendFeedback{this, "SendFeedback"};
  ServerCall<FollowUsResponse(FollowUsRequest)> FollowUs{this, "FollowUs"};
  ServerCall<GeneralResponse()> Subscribe{this, "Subscribe"};
  ServerCall<GeneralResponse()> Unsubscribe{this, "Unsubscribe"};
  ServerCall<GetUserInformationResponse()> GetUserInformation{this, "GetUserInformation"};
};

// Our own promotion banners, and what players do with them.
struct IAdsBannerClient : ServerPart {
  ServerCall<CloudAdsBannerCollection()> GetBanners{this, "GetBanners"};
  ServerCall<GeneralResponse(OnAdsBannerClickedRequest)> OnBannerClicked{this, "OnBannerClicked"};
  ServerCall<GeneralResponse(OnAdsBannerViewedRequest)> OnBannerViewed{this, "OnBannerViewed"};
  ServerCall<GeneralResponse(AdsBannerEventRequest)> SubmitBannerEvents{this, "SubmitBannerEvents"};
};

// clang-format on

class ApplicationClient {
  struct Clients {
    IServerTimeClient serverTime;
    ILeaderboardClient leaderboard;
    IPlayerInfoClient playerInfo;
    IBackupClient backup;
    ISupporterClient supporter;
    IAdsBannerClient adsBanner;
  };
  static inline auto all = std::make_unique<Clients>();

 public:
  static IServerTimeClient& ServerTimeClient() { return all->serverTime; }
  static ILeaderboardClient& LeaderboardClient() { return all->leaderboard; }
  static IPlayerInfoClient& PlayerInfoClient() { return all->playerInfo; }
  static IBackupClient& BackupClient() { return all->backup; }
  static ISupporterClient& SupporterClient() { return all->supporter; }
  static IAdsBannerClient& AdsBannerClient() { return all->adsBanner; }

  static void Forget() { all = std::make_unique<Clients>(); }  // nobody answers any more
};

}  // namespace quorvel
