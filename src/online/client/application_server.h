// The server through which players meet, battle and share songs:
//
//   const auto friends = co_await Ask(ApplicationServerHost::Server().GetAllFriends, request);
#pragma once
#include "ads/banner_data.h"
#include "core/singleton.h"
#include "online/client/application_server_records.h"
#include "online/client/battle_game_configuration.h"
#include "online/client/match_making.h"

namespace quorvel {

struct IEventServer : ServerPart {
  ServerCall<GetEventResponse(GetExpiredEventRequest)> GetExpiredEvents{this, "GetExpiredEvents"};
  ServerCall<GetEventResponse()> GetUpToDateEvents{this, "GetUpToDateEvents"};
  ServerCall<GetEventResponse()> GetAllEvents{this, "GetAllEvents"};
  ServerCall<GetEventSongsResponse(GetEventSongsRequest)> GetSongEvents{this, "GetSongEvents"};
};

ENUM(ServerKind, GameSpark, Firebase)

// clang-format off
struct IApplicationServer : ServerPart {
  using Text = std::string;
  IApplicationServer();

  ServerCall<void()> ResetServer{this, "ResetServer"};  // a new scene comes

  // ---- the player ----
  ServerCall<Jov::Online::PlayerPtr(GetPlayerRequest)> GetPlayer{this, "GetPlayer"};
  ServerCall<GeneralResponse(SetPlayerInfoRequest<GamePlayer>)> SetPlayerInfo{this, "SetPlayerInfo"};  // as others see the player
  ServerCall<UpdatePlayerNameResponse(OnlineUpdatePlayerNameRequest)> UpdatePlayerName{this, "UpdatePlayerName"};
  ServerCall<int(Text playerId, int avatarId)> UpdatePlayerAvatar{this, "UpdatePlayerAvatar"};
  ServerCall<GameVersionResponse()> CheckGameVersion{this, "CheckGameVersion"};
  Event<const Jov::Online::Player&> OnPlayerLoaded;

  // ---- battles ----
  ServerCall<Text(FakeFoeRequest)> GetFakeFoe{this, "GetFakeFoe"};  // a FakeFoe as JSON
  ServerCall<BattleResultResponse(SongTrophy)> WinSong{this, "WinSong"};
  ServerCall<BattleResultResponse(SongTrophy)> LoseSong{this, "LoseSong"};
  ServerCall<void(SongTrophy)> SaveSong{this, "SaveSong"};  // nobody has won
  ServerCall<UnlockWeekCollection()> GetAllUnlockWeeks{this, "GetAllUnlockWeeks"};
  ServerCall<UnlockWeekResponse(UnlockWeekRequest)> UnlockWeek{this, "UnlockWeek"};
  ServerCall<GetWeekDetailResponse()> GetWeekDetail{this, "GetWeekDetail"};
  ServerCall<LeaderBoardResponse()> GetLeaderBoard{this, "GetLeaderBoard"};
  ServerCall<GetPlayerRankResponse(GetPlayerRankRequest)> GetPlayerRank{this, "GetPlayerRank"};
  ServerCall<PlayerTrophy(Text playerId, int trophy)> CheatTrophy{this, "CheatTrophy"};

  // ---- coins ----
  ServerCall<SpendCoinResponse(SpendCoinRequest)> SpendCoin{this, "SpendCoin"};
  ServerCall<OnWatchedCoinAdsResponse(OnWatchedCoinAdsRequest)> OnWatchedCoinAds{this, "OnWatchedCoinAds"};
  ServerCall<PlayerTrophy(CheatCoinRequest)> CheatCoin{this, "CheatCoin"};
  Event<const SpendCoinResponse&> OnCoinSpent;
  Event<const OnWatchedCoinAdsResponse&> OnCoinAdsWatched;

  // ---- friends ----
  ServerCall<GetAllFriendsResponse(GetAllFriendsRequest)> GetAllFriends{this, "GetAllFriends"};
  ServerCall<SearchPlayerResponse(SearchPlayerRequest)> SearchPlayers{this, "SearchPlayers"};
  ServerCall<void(Text friendId, Text playerId)> AcceptFriendInvitation{this, "AcceptFriendInvitation"};
  ServerCall<void(Text friendId, Text playerId)> DeclineFriend{this, "DeclineFriend"};

  // ---- songs that players share ----
  ServerCall<GetCloudSongsResponse(GetCloudSongsRequest)> GetCloudSongs{this, "GetCloudSongs"};
  ServerCall<GetNewestCloudSongsResponse()> GetNewestCloudSongs{this, "GetNewestCloudSongs"};
  ServerCall<GetTrendingCloudSongsResponse()> GetTrendingCloudSongs{this, "GetTrendingCloudSongs"};
  ServerCall<GetHottestCloudSongsResponse()> GetHottestCloudSongs{this, "GetHottestCloudSongs"};
  ServerCall<GetPlayerCloudSongsResponse(GetPlayerCloudSongsRequest)> GetPlayerCloudSongs{this, "GetPlayerCloudSongs"};
  ServerCall<GetFavoriteCloudSongsResponse(GetFavoriteCloudSongsRequest)> GetFavoriteCloudSongs{this, "GetFavoriteCloudSongs"};
  ServerCall<LikeSongResponse(LikeSongRequest)> LikeSong{this, "LikeSong"};
  ServerCall<DislikeSongResponse(DislikeSongRequest)> DislikeSong{this, "DislikeSong"};
  ServerCall<void(PlayedCloudSongRequest)> OnPlayedCloudSong{this, "OnPlayedCloudSong"};
  ServerCall<ConvertSongResponse(ConvertSongRequest)> ConvertSong{this, "ConvertSong"};
  // The file is at its path, and its text is handed on.
  ServerCall<Text(Text url, Text localPath)> DownloadPublicFile{this, "DownloadPublicFile"};

  // ---- singers, notes and stages that players share ----
  ServerCall<GetGameResourceResponse(GetGameResourceRequest)> GetGameResource{this, "GetGameResource"};
  ServerCall<GetGameResourceDetailResponse(GetGameResourceDetailRequest)> GetGameResourceDetail{this, "GetGameResourceDetail"};
  ServerCall<AddGameResourceResponse(AddGameResourceRequest)> AddGameResource{this, "AddGameResource"};
  ServerCall<GetCloudCharacterResourceResponse(std::vector<Text> ids)> GetCloudCharacterById{this, "GetCloudCharacterById"};

  ServerCall<BannerDataList(Text gameId, Text adsId)> RQGetAdsData{this, "RQGetAdsData"};

  IMatchMaking MatchMaking;
  IFriendship Friendship;
  IRemoteStorage Storage;
  IStatement Statement;
  IEventServer EventServer;
  IAuthentication Authentication;
};
// clang-format on

// Answers in place of a server: nobody else is there, but what lies on the device can be used.
struct MockApplicationServer : IApplicationServer {
  MockApplicationServer();
};

// Which server there is: none while online mode is off.
struct ServerFactory {
  static ServerFactory& Instance();
  std::unique_ptr<IApplicationServer> CreateServer() const;

  const ServerKind kind = ServerKind::Firebase;  // that hosts the functions
};

// Holds the server, tells it of new scenes, and the others that the player is there.
class ApplicationServerHost : public SingletonComponent<ApplicationServerHost> {
 public:
  static IApplicationServer& Server();  // while online mode is off, one that answers nothing
  static inline std::unique_ptr<IApplicationServer> server;

 private:
  void Created() override;
  void Frame() override;

  bool onlineBroadcast = false;

  FIELDS(ApplicationServerHost, Component)
};

}  // namespace quorvel
