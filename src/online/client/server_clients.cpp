#include "online/client/server_clients.h"

#include "catalogue/scores.h"
#include "core/modes.h"
#include "engine/assets/assets.h"
#include "online/client/cloud_function.h"
#include "online/client/friend_book.h"
#include "online/client/live_line.h"
#include "online/client/player_info_controller.h"
#include "online/client/shared_songs.h"

namespace quorvel {

// Whoever runs servers names them in a file beside the game's content: {"TIME_FUNCTION_URL": "https://…", …}.
static void ReadSettings() {
  const std::string file = "servers.json";
  if (!Assets::Has(file)) return;
  FromDamagedJson(GameConfig.Class(), &GameConfig, Assets::Read(file),
                  [&](const std::string& fault) { LogError(file + ": " + fault); });
}

// ---- which function answers a question ----

using Function = CloudFunction (*)();  // as the settings are when it is asked

// `queries` makes the address's "?name=value&…" of what is asked.
template <class Response, class... Args>
static void Get(ServerCall<Response(Args...)>& question, Function function, const char* path, auto queries) {
  question.answer = [=](const Args&... args, const ThenTake<Response>& onSuccess, const Then& onFailed) {
    function().Get(path, queries(args...), onSuccess, onFailed);
  };
}
template <class Response>
static void Get(ServerCall<Response()>& question, Function function, const char* path) {
  Get(question, function, path, [] { return std::nullopt; });
}

// A board, with no more places than were asked for: what follows takes as long as there are many.
template <class Response, class Request>
static void GetTop(ServerCall<Response(Request)>& question, Function function, const char* path,
                   auto queries) {
  question.answer = [=](const Request& request, const ThenTake<Response>& onSuccess, const Then& onFailed) {
    ThenTake<Response> take = [onSuccess, top = std::size_t(request.top)](Response answer) {
      if (answer.board.size() > top)
        answer.board.erase(answer.board.begin() + std::ptrdiff_t(top), answer.board.end());
      onSuccess(answer);
    };
    function().Get(path, queries(request), take, onFailed);
  };
}

template <class Response, class Request>
static void Post(ServerCall<Response(Request)>& question, Function function, const char* path) {
  question.answer = [=](const Request& request, const ThenTake<Response>& onSuccess, const Then& onFailed) {
    function().Post(path, request, onSuccess, onFailed);
  };
}
template <class Response>
static void Post(ServerCall<Response()>& question, Function function, const char* path) {
  question.answer = [=](const ThenTake<Response>& onSuccess, const Then& onFailed) {
    function().Post(path, ExtendedRequest(), onSuccess, onFailed);
  };
}

// ---- the functions ----

static CloudFunction Clock() { return {GameConfig.TIME_FUNCTION_URL, "time", GameConfig.TIME_TOKEN}; }
static CloudFunction Support() {
  CloudFunction support{GameConfig.CLOUD_FUNCTIONS_URL, "supporter", GameConfig.SUPPORTER_TOKEN};
  support.isPrivate = true;
  return support;
}
static CloudFunction Banners() {
  return {GameConfig.CLOUD_FUNCTIONS_URL, "adsBanners", GameConfig.CLIENT_DATA_TOKEN};
}
static CloudFunction Events() {
  return {GameConfig.CLOUD_FUNCTIONS_URL, "songEvents", GameConfig.CLIENT_DATA_TOKEN};
}
static CloudFunction Pictures() {  // which the player sends on purpose
  return {GameConfig.LEADERBOARD_FUNCTIONS_URL, "userAsset", GameConfig.USER_ASSET_TOKEN, true};
}

// It hears of new names (UpdatePlayerNameRequest), once somebody tells it.
[[maybe_unused]] static CloudFunction NamesOnBoards() {
  return {GameConfig.LEADERBOARD_FUNCTIONS_URL, "leaderboard", GameConfig.LEADERBOARD_TOKEN};
}

// All boards are one function's, but some of them have a switch of their own.
static CloudFunction Boards() {
  return {GameConfig.LEADERBOARD_FUNCTIONS_URL, "songLeaderboard", GameConfig.SONG_LEADERBOARD_TOKEN};
}
static CloudFunction BoardsIf(bool isOn) {
  CloudFunction boards = Boards();
  boards.isOn &= isOn;
  return boards;
}
static CloudFunction SongBoards() { return BoardsIf(Scores::IsSongLeaderboardEnable()); }
static CloudFunction Ranking() { return BoardsIf(PlayerPPSystem::IsPPRankingEnabled()); }
static CloudFunction Profiles() { return BoardsIf(PlayerInfoController::IsPlayerInfoCloudEnable()); }

// ---- what they are asked ----

static Queries OneBoard(const auto& request) { return {{"leaderboardKey", request.leaderboardKey}}; }

// With the places around the player.
static Queries AroundPlayer(const auto& request) {
  return {{"leaderboardKey", request.leaderboardKey},
          {"deviceId", request.deviceId},
          {"top", Key(request.top)},
          {"before", Key(request.before)}};
}

static void AnswerBoards(ILeaderboardClient& boards) {
  const char* path = "/leaderboard";
  auto board = [](auto& request) { return OneBoard(request); };
  auto aroundPlayer = [](auto& request) { return AroundPlayer(request); };
  auto ofWay = [](auto& request) {  // the same, in an order of its own
    return Queries{{"leaderboardKey", request.leaderboardKey},
                   {"top", Key(request.top)},
                   {"before", Key(request.before)},
                   {"deviceId", request.deviceId}};
  };
  auto bestSongs = [](auto& request) {
    return Queries{{"leaderboardKey", request.leaderboardKey}, {"top", Key(request.top)}};
  };
  GetTop(boards.GetGameModeLeaderboard, Boards, path, ofWay);
  Get(boards.GetSongLeaderboard, SongBoards, path, board);
  GetTop(boards.GetTotalPPLeaderboard, Ranking, path, aroundPlayer);
  GetTop(boards.GetPlayerPPLeaderboard, Ranking, path, bestSongs);
  GetTop(boards.GetLeaderboard, Boards, path, aroundPlayer);
  Post(boards.PostGameModeScore, Boards, path);
  Post(boards.PostSongScore, SongBoards, path);
  Post(boards.PostTotalPP, Ranking, path);
  Post(boards.PostPlayerPP, Ranking, path);
  Post(boards.PostLeaderboard, Boards, path);
}

static void AnswerPlayerInfo(IPlayerInfoClient& info) {
  info.GetPlayerInfo.answer = [](const auto& request, const auto& onSuccess, const Then& onFailed) {
    ThenTake<GetPlayerInfoResponse> take = [onSuccess](GetPlayerInfoResponse answer) {
      for (auto& row : answer.board) row.ReadUserKey();
      onSuccess(answer);
    };
    Profiles().Get("/leaderboard", OneBoard(request), take, onFailed);
  };
  Post(info.PostPlayerInfo, Profiles, "/leaderboard");
  info.UploadAvatar.answer = [](const UploadAvatarRequest& request, const auto& onSuccess,
                                const Then& onFailed) {
    Pictures().Upload("/avatar/file",
                      {{"deviceId", request.deviceId, "", ""},
                       {"avatar", EncodeJpeg(request.picture), request.fileName, "image/jpeg"}},
                      onSuccess, onFailed);
  };
}

static void AnswerSupport(ISupporterClient& support) {
  Post(support.SendFeedback, Support, "/feedback");
  Post(support.FollowUs, Support, "/follow-us");
  Post(support.Subscribe, Support, "/subscribe");
  Post(support.Unsubscribe, Support, "/unsubscribe");
  Get(support.GetUserInformation, Support, "/user-information", [] {
    const ExtendedRequest who;
    return Queries{{"os", who.os}, {"deviceId", who.deviceId}, {"gamePackageId", who.gamePackageId}};
  });
}

static void AnswerBanners(IAdsBannerClient& banners) {
  Get(banners.GetBanners, Banners, "", [] {
    const ExtendedRequest who;
    return Queries{{"gamePackageId", who.gamePackageId}, {"os", who.os}};
  });
  Post(banners.OnBannerClicked, Banners, "/click");
  Post(banners.OnBannerViewed, Banners, "/view");
  Post(banners.SubmitBannerEvents, Banners, "/events");
}

void AnswerEvents(IEventServer& events) {
  auto page = [](const FilterableRequest& request) {
    const RequestFilter& filter = request.filter;
    return Queries{{"pageIndex", Key(filter.pageIndex)},
                   {"pageSize", Key(filter.pageSize)},
                   {"keyword", filter.keyword}};
  };
  Get(events.GetAllEvents, Events, "/events");
  Get(events.GetUpToDateEvents, Events, "/events/upToDate");
  Get(events.GetExpiredEvents, Events, "/events/expired", page);
  Get(events.GetSongEvents, Events, "/songs/eventSong", page);
}

// ---- battles, friends, and what players have won (core/servers/cloud_function_names.h) ----

template <class Response>
static void Send(const std::string& operation, const auto& argument, const ThenTake<Response>& onSuccess,
                 const Then& onFailed) {
  const CloudFunction function{CloudFunctionNames::functionBaseAddress(),
                               CloudFunctionNames::GetFunctionName(operation), GameConfig.CLIENT_DATA_TOKEN};
  function.Call(Request(operation, argument), onSuccess, onFailed);
}

// A function takes one record. Where the question is not just that, this makes it of all that is asked.
struct AsItIs {
  const auto& operator()(const auto& request) const { return request; }
};
template <class Record>
struct As {
  Record operator()(const auto&... asked) const { return Record(asked...); }
};

template <class Response, class... Args, class Argument = AsItIs>
static void Call(ServerCall<Response(Args...)>& question, const std::string& operation,
                 Argument argument = {}) {
  question.answer = [=](const Args&... args, const ThenTake<Response>& onSuccess, const Then& onFailed) {
    Send(operation, argument(args...), onSuccess, onFailed);
  };
}
template <class... Args, class Argument = AsItIs>
static void Call(ServerCall<void(Args...)>& question, const std::string& operation, Argument argument = {}) {
  question.answer = [=](const Args&... args) {
    Send(operation, argument(args...), ThenTake<GeneralResponse>([](auto&) {}), [] {});
  };
}

// One of the two is the player.
static FriendAcceptationRequest About(const std::string& one, const std::string& other) {
  const std::string player = BattleGameConfiguration::PlayerId();
  return {player, one == player ? other : one};
}

// The stand-in goes on answering the rest: coins, which only the purse counts.
void AnswerBattles(IApplicationServer& server) {
  Call(server.GetPlayer, "getPlayer");
  Call(server.SetPlayerInfo, "setPlayerInfo");
  Call(server.UpdatePlayerName, "updatePlayerName");
  Call(server.UpdatePlayerAvatar, "updatePlayerAvatar", As<UpdatePlayerAvatarRequest>());
  Call(server.CheckGameVersion, "checkGameVersion", As<GameVersionRequest>());
  Call(server.OnWatchedCoinAds, "onWatchedCoinAds");

  Call(server.GetFakeFoe, "getRandomFoeForPlayer");
  Call(server.WinSong, "winSong", As<SongTrophyFireBaseRequest>());
  Call(server.LoseSong, "loseSong", As<SongTrophyFireBaseRequest>());
  Call(server.SaveSong, "saveSongTrophy", As<SongTrophyFireBaseRequest>());
  Call(server.CheatTrophy, "cheatTrophy", As<CheatTrophyReqeuest>());
  Call(server.UnlockWeek, "cheatMaxWeek");
  Call(server.GetAllUnlockWeeks, "getAllUnlockWeeks", As<BaseRequest>());
  Call(server.GetWeekDetail, "getWeekDetail", As<BaseRequest>());
  Call(server.GetLeaderBoard, "getLeaderBoard", As<LeaderBoardRequest>());
  Call(server.GetPlayerRank, "getPlayerRank");

  Call(server.GetAllFriends, "getAllFriends");
  Call(server.SearchPlayers, "searchPlayer");
  Call(server.AcceptFriendInvitation, "acceptFriend", About);
  Call(server.DeclineFriend, "declineFriend", About);
  Call(server.Friendship.InviteFriend, "inviteFriend",
       [](auto& player, auto&, auto& asked) { return About(player, asked); });

  Call(server.GetGameResource, GetGameResourceRequest::action);
  Call(server.GetGameResourceDetail, GetGameResourceDetailRequest::action);
  server.AddGameResource.answer = [](const auto& request, const auto& onSuccess, const Then& onFailed) {
    std::visit([&](auto& kind) { Send(kind.action, kind, onSuccess, onFailed); }, request);
  };

  AnswerLive(server);
  ShareSongs(server, [](const SongOpinion& said, auto& onSuccess, auto& onFailed) {
    CloudFunction{GameConfig.CLOUD_FUNCTIONS_URL, "sharedSongs", GameConfig.CLIENT_DATA_TOKEN}.Post(
        "/count", said, onSuccess, onFailed);
  });
}

void ConnectToServers() {
  ReadSettings();
  Get(ApplicationClient::ServerTimeClient().GetServerTime, Clock, "/now");
  AnswerBoards(ApplicationClient::LeaderboardClient());
  AnswerPlayerInfo(ApplicationClient::PlayerInfoClient());
  AnswerBackups(ApplicationClient::BackupClient());
  AnswerSupport(ApplicationClient::SupporterClient());
  AnswerBanners(ApplicationClient::AdsBannerClient());
}

// The stand-in goes on answering whatever our servers have no function for.
std::unique_ptr<IApplicationServer> ServerFactory::CreateServer() const {
  if (GameConfig.IS_ENABLE_ONLINE_MODE == 0) return nullptr;
  DebugLog::Log("ONLINE_OFF is defined - Using MockApplicationServer");
  auto server = std::make_unique<MockApplicationServer>();
  if (!GameConfig.CLOUD_FUNCTIONS_URL.empty()) AnswerEvents(server->EventServer);
  if (!CloudFunctionNames::functionBaseAddress().empty()) AnswerBattles(*server);
  return server;
}

}  // namespace quorvel
