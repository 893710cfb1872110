// The servers that the game asks, as those who ask know them. online/client/ hangs in the clients that reach
// them; where none hangs, and while no address is set, every question fails at once.
//
// While requests are switched off (GameConfig.IS_CALL_API_REQUEST), nothing is sent and nobody hears
// anything: whoever would wait for an answer looks at that switch first.
#pragma once
#include <functional>
#include <memory>

#include "core/servers/leaderboard_records.h"

namespace quorvel {

using Then = std::function<void()>;
template <class Response>
using ThenTake = std::function<void(const Response&)>;

class IServerTimeClient {
 public:
  virtual ~IServerTimeClient() = default;
  virtual void GetServerTime(ThenTake<GetServerTimeResponse> /*onSuccess*/, Then onFailed) { onFailed(); }
};

// clang-format off

// An entry that the server does not take is a failure.
class ILeaderboardClient {
 public:
  virtual ~ILeaderboardClient() = default;
  virtual void GetGameModeLeaderboard(const GetGameModeLeaderboardRequest&, ThenTake<GetGameModeLeaderboardResponse>, Then onFailed) { onFailed(); }
  virtual void PostGameModeScore(const PostGameModeScoreRequest&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void GetSongLeaderboard(const GetSongLeaderboardRequest&, ThenTake<GetSongLeaderboardResponse>, Then onFailed) { onFailed(); }
  virtual void PostSongScore(const PostSongScoreRequest&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void GetTotalPPLeaderboard(const GetTotalPPLeaderboardRequest&, ThenTake<GetTotalPPLeaderboardResponse>, Then onFailed) { onFailed(); }
  virtual void PostTotalPP(const PostTotalPPRequest&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void GetPlayerPPLeaderboard(const GetPlayerPPLeaderboardRequest&, ThenTake<GetPlayerPPLeaderboardResponse>, Then onFailed) { onFailed(); }
  virtual void PostPlayerPP(const PostPlayerPPRequest&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void GetLeaderboard(const GetLeaderboardRequest&, ThenTake<GetLeaderboardResponse>, Then onFailed) { onFailed(); }
  virtual void PostLeaderboard(const PostLeaderboardRequest&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
};

// What others see of a player.
class IPlayerInfoClient {
 public:
  virtual ~IPlayerInfoClient() = default;
  virtual void GetPlayerInfo(const GetPlayerInfoRequest&, ThenTake<GetPlayerInfoResponse>, Then onFailed) { onFailed(); }
  virtual void PostPlayerInfo(const PostPlayerInfoRequest&, Then /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void UploadAvatar(const UploadAvatarRequest&, ThenTake<UploadAvatarResponse>, Then onFailed) { onFailed(); }
};

// Progress on its way to another device (core/values/backup_data.h).
class IBackupClient {
 public:
  virtual ~IBackupClient() = default;
  virtual void Backup(const std::string& /*backupDataId*/, Then /*onSuccess*/, Then onFailed) { onFailed(); }
  virtual void Restore(const std::string& /*backupDataId*/, Then /*onSuccess*/, Then onFailed) { onFailed(); }
};

class ISupporterClient {
 public:
  virtual ~ISupporterClient() = default;
  virtual void SendFeedback(const SendFeedbackRequest&, ThenTake<SendFeedbackResponse>, Then onFailed) { onFailed(); }
  virtual void FollowUs(const FollowUsRequest&, ThenTake<FollowUsResponse>, Then onFailed) { onFailed(); }
  virtual void Subscribe(ThenTake<GeneralResponse>, Then onFailed) { onFailed(); }
  virtual void Unsubscribe(ThenTake<GeneralResponse>, Then onFailed) { onFailed(); }
  virtual void GetUserInformation(ThenTake<GetUserInformationResponse>, Then onFailed) { onFailed(); }
};

// Our own promotion banners. What players do with them is told without waiting for an answer.
class IAdsBannerClient {
 public:
  virtual ~IAdsBannerClient() = default;
  virtual void GetBanners(ThenTake<CloudAdsBannerCollection>, Then onFailed) { onFailed(); }
  virtual void OnBannerClicked(const OnAdsBannerClickedRequest&) {}
  virtual void OnBannerViewed(const OnAdsBannerViewedRequest&) {}
  virtual void SubmitBannerEvents(const AdsBannerEventRequest&) {}
};

// clang-format on

class ApplicationClient {
  template <class Client>
  static Client& The(const std::unique_ptr<Client>& hung) {
    static Client nobody;
    return hung ? *hung : nobody;
  }

 public:
  static IServerTimeClient& ServerTimeClient() { return The(serverTimeClient); }
  static ILeaderboardClient& LeaderboardClient() { return The(leaderboardClient); }
  static IPlayerInfoClient& PlayerInfoClient() { return The(playerInfoClient); }
  static IBackupClient& BackupClient() { return The(backupClient); }
  static ISupporterClient& SupporterClient() { return The(supporterClient); }
  static IAdsBannerClient& AdsBannerClient() { return The(adsBannerClient); }

  static inline std::unique_ptr<IServerTimeClient> serverTimeClient;
  static inline std::unique_ptr<ILeaderboardClient> leaderboardClient;
  static inline std::unique_ptr<IPlayerInfoClient> playerInfoClient;
  static inline std::unique_ptr<IBackupClient> backupClient;
  static inline std::unique_ptr<ISupporterClient> supporterClient;
  static inline std::unique_ptr<IAdsBannerClient> adsBannerClient;
};

}  // namespace quorvel
