#include "online/client/server_clients.h"

#include "catalogue/scores.h"
#include "core/debug_log.h"
#include "core/step_routine_runner.h"
#include "engine/assets/assets.h"
#include "online/client/player_info_controller.h"

namespace quorvel {

// Whoever runs servers names them in a file beside the game's content: {"TIME_FUNCTION_URL": "https://…", …}.
static void ReadSettings() {
  const std::string file = "servers.json";
  if (!Assets::Has(file)) return;
  FromDamagedJson(GameConfig.Class(), &GameConfig, Assets::Read(file),
                  [&](const std::string& fault) { LogError(file + ": " + fault); });
}

void ConnectToServers() {
  ReadSettings();
  ApplicationClient::serverTimeClient = std::make_unique<ServerTimeClient>();
  ApplicationClient::leaderboardClient = std::make_unique<LeaderboardClient>();
  ApplicationClient::playerInfoClient = std::make_unique<PlayerInfoClient>();
  ApplicationClient::backupClient = std::make_unique<BackupClient>();
  ApplicationClient::supporterClient = std::make_unique<SupporterClient>();
  ApplicationClient::adsBannerClient = std::make_unique<AdsBannerClient>();
}

// ---- the time ----

void ServerTimeClient::GetServerTime(ThenTake<GetServerTimeResponse> onSuccess, Then onFailed) {
  Get({GameConfig.TIME_FUNCTION_URL, "time", GameConfig.TIME_TOKEN}, "/now", {}, std::move(onSuccess),
      std::move(onFailed));
}

// ---- boards ----

static CloudFunction Boards() {
  return {GameConfig.LEADERBOARD_FUNCTIONS_URL, "songLeaderboard", GameConfig.SONG_LEADERBOARD_TOKEN};
}
static constexpr const char* boardPath = "/leaderboard";

// Says no more than that it has arrived.
struct Arrived : Record {
  FIELDS(Arrived, Record)
};
static ThenTake<Arrived> IfArrived(Then onSuccess) {
  return [onSuccess](const Arrived&) {
    if (onSuccess) onSuccess();
  };
}

void LeaderboardClient::GetGameModeLeaderboard(const GetGameModeLeaderboardRequest& request,
                                               ThenTake<GetGameModeLeaderboardResponse> onSuccess,
                                               Then onFailed) {
  Get(Boards(), boardPath,
      Queries{{"leaderboardKey", request.leaderboardKey},
              {"top", Key(request.top)},
              {"before", Key(request.before)},
              {"deviceId", request.deviceId}},
      std::move(onSuccess), std::move(onFailed));
}

void LeaderboardClient::PostGameModeScore(const PostGameModeScoreRequest& request, Then onSuccess,
                                          Then onFailed) {
  Post(Boards(), boardPath, request, IfDone(std::move(onSuccess), onFailed), onFailed);
}

void LeaderboardClient::GetSongLeaderboard(const GetSongLeaderboardRequest& request,
                                           ThenTake<GetSongLeaderboardResponse> onSuccess, Then onFailed) {
  if (!Scores::IsSongLeaderboardEnable()) return;
  Get(Boards(), boardPath, Queries{{"leaderboardKey", request.leaderboardKey}}, std::move(onSuccess),
      std::move(onFailed));
}

void LeaderboardClient::PostSongScore(const PostSongScoreRequest& request, Then onSuccess, Then onFailed) {
  if (!Scores::IsSongLeaderboardEnable()) return;
  DebugLog::Log("PostSongScore ", ToJson(request, Layout::indented));
  Post(Boards(), boardPath, request, IfArrived(std::move(onSuccess)), std::move(onFailed));
}

// An event's board and one of performance points are read in the same way.
static Queries AroundPlayer(const auto& request) {
  return {{"leaderboardKey", request.leaderboardKey},
          {"deviceId", request.deviceId},
          {"top", Key(request.top)},
          {"before", Key(request.before)}};
}

void LeaderboardClient::GetTotalPPLeaderboard(const GetTotalPPLeaderboardRequest& request,
                                              ThenTake<GetTotalPPLeaderboardResponse> onSuccess,
                                              Then onFailed) {
  if (!PlayerPPSystem::IsPPRankingEnabled()) return;
  DebugLog::Log("GetTotalPPLeaderboard :: request param :: leaderboardKey = ", request.leaderboardKey,
                " deviceId = ", request.deviceId, " top = ", request.top, " before = ", request.before);
  Get(Boards(), boardPath, AroundPlayer(request), std::move(onSuccess), std::move(onFailed));
}

void LeaderboardClient::PostTotalPP(const PostTotalPPRequest& request, Then onSuccess, Then onFailed) {
  if (!PlayerPPSystem::IsPPRankingEnabled()) return;
  DebugLog::Log("PostTotalPP ", ToJson(request, Layout::indented));
  Post(Boards(), boardPath, request, IfArrived(std::move(onSuccess)), std::move(onFailed));
}

void LeaderboardClient::GetPlayerPPLeaderboard(const GetPlayerPPLeaderboardRequest& request,
                                               ThenTake<GetPlayerPPLeaderboardResponse> onSuccess,
                                               Then onFailed) {
  if (!PlayerPPSystem::IsPPRankingEnabled()) return;
  Get(Boards(), boardPath, Queries{{"leaderboardKey", request.leaderboardKey}, {"top", Key(request.top)}},
      std::move(onSuccess), std::move(onFailed));
}

void LeaderboardClient::PostPlayerPP(const PostPlayerPPRequest& request, Then onSuccess, Then onFailed) {
  if (!PlayerPPSystem::IsPPRankingEnabled()) return;
  DebugLog::Log("PostPlayerPP ", ToJson(request, Layout::indented));
  Post(Boards(), boardPath, request, IfArrived(std::move(onSuccess)), std::move(onFailed));
}

void LeaderboardClient::GetLeaderboard(const GetLeaderboardRequest& request,
                                       ThenTake<GetLeaderboardResponse> onSuccess, Then onFailed) {
  Get(Boards(), boardPath, AroundPlayer(request), std::move(onSuccess), std::move(onFailed));
}

void LeaderboardClient::PostLeaderboard(const PostLeaderboardRequest& request, Then onSuccess,
                                        Then onFailed) {
  Post(Boards(), boardPath, request, IfArrived(std::move(onSuccess)), std::move(onFailed));
}

// ---- what others see of a player ----

void PlayerInfoClient::GetPlayerInfo(const GetPlayerInfoRequest& request,
                                     ThenTake<GetPlayerInfoResponse> onSuccess, Then onFailed) {
  if (!PlayerInfoController::IsPlayerInfoCloudEnable()) return;
  DebugLog::Log("GetPlayerInfo ", ToJson(request, Layout::indented));
  auto take = [onSuccess](GetPlayerInfoResponse answer) {
    for (auto& row : answer.board) row.ReadUserKey();
    if (onSuccess) onSuccess(answer);
  };
  Get<GetPlayerInfoResponse>(Boards(), boardPath, Queries{{"leaderboardKey", request.leaderboardKey}}, take,
                             std::move(onFailed));
}

void PlayerInfoClient::PostPlayerInfo(const PostPlayerInfoRequest& request, Then onSuccess, Then onFailed) {
  if (!PlayerInfoController::IsPlayerInfoCloudEnable()) return;
  DebugLog::Log("PostPlayerInfo ", ToJson(request, Layout::indented));
  Post(Boards(), boardPath, request, IfDone(std::move(onSuccess), onFailed), onFailed);
}

static Routine Upload(WebRequest form, ThenTake<UploadAvatarResponse> onSuccess, Then onFailed) {
  auto transfer = WebClient::The().Send(std::move(form));
  while (transfer->outcome == Outcome::running) co_await NextFrame();
  std::optional<UploadAvatarResponse> answer;
  if (transfer->outcome == Outcome::ok) try {
      answer = FromJson<UploadAvatarResponse>(transfer->body);
    } catch (const std::exception& error) {
      DebugLog::LogError("JSON parse error: ", error.what());
    }
  if (answer && onSuccess) onSuccess(*answer);
  if (!answer && onFailed) onFailed();
}

void PlayerInfoClient::UploadAvatar(const UploadAvatarRequest& request,
                                    ThenTake<UploadAvatarResponse> onSuccess, Then onFailed) {
  const CloudFunction pictures{GameConfig.LEADERBOARD_FUNCTIONS_URL, "userAsset",
                               GameConfig.USER_ASSET_TOKEN};
  if (pictures.host.empty()) return Call(onFailed);
  WebRequest form{.method = "POST",
                  .url = pictures.Url("/avatar/file"),
                  .headers = pictures.Access(),
                  .parts = {{"deviceId", request.deviceId, "", ""},
                            {"avatar", EncodeJpeg(request.picture), request.fileName, "image/jpeg"}}};
  StepRoutineRunner::Instance().Run(Upload(std::move(form), std::move(onSuccess), std::move(onFailed)));
}

// ---- support ----

static CloudFunction Support() {
  return {GameConfig.CLOUD_FUNCTIONS_URL, "supporter", GameConfig.SUPPORTER_TOKEN};
}

void SupporterClient::SendFeedback(const SendFeedbackRequest& request,
                                   ThenTake<SendFeedbackResponse> onSuccess, Then onFailed) {
  Post(Support(), "/feedback", request, std::move(onSuccess), std::move(onFailed));
}
void SupporterClient::FollowUs(const FollowUsRequest& request, ThenTake<FollowUsResponse> onSuccess,
                               Then onFailed) {
  Post(Support(), "/follow-us", request, std::move(onSuccess), std::move(onFailed));
}
void SupporterClient::Subscribe(ThenTake<GeneralResponse> onSuccess, Then onFailed) {
  Post(Support(), "/subscribe", ExtendedRequest(), std::move(onSuccess), std::move(onFailed));
}
void SupporterClient::Unsubscribe(ThenTake<GeneralResponse> onSuccess, Then onFailed) {
  Post(Support(), "/unsubscribe", ExtendedRequest(), std::move(onSuccess), std::move(onFailed));
}
void SupporterClient::GetUserInformation(ThenTake<GetUserInformationResponse> onSuccess, Then onFailed) {
  const ExtendedRequest request;
  Get(Support(), "/user-information",
      Queries{{"os", request.os}, {"deviceId", request.deviceId}, {"gamePackageId", request.gamePackageId}},
      std::move(onSuccess), std::move(onFailed));
}

// ---- promotion banners ----

static CloudFunction Banners() {
  return {GameConfig.CLOUD_FUNCTIONS_URL, "adsBanners", GameConfig.CLIENT_DATA_TOKEN};
}

void AdsBannerClient::GetBanners(ThenTake<CloudAdsBannerCollection> onSuccess, Then onFailed) {
  const ExtendedRequest request;
  Get(Banners(), "", Queries{{"gamePackageId", request.gamePackageId}, {"os", request.os}},
      std::move(onSuccess), std::move(onFailed));
}
void AdsBannerClient::OnBannerClicked(const OnAdsBannerClickedRequest& request) {
  Post(Banners(), "/click", request, ThenTake<GeneralResponse>(), {});
}
void AdsBannerClient::OnBannerViewed(const OnAdsBannerViewedRequest& request) {
  DebugLog::Log("VIEW: ", ToJson(request, Layout::indented));
  Post(Banners(), "/view", request, ThenTake<GeneralResponse>(), {});
}
void AdsBannerClient::SubmitBannerEvents(const AdsBannerEventRequest& request) {
  DebugLog::Log("Events: ", ToJson(request, Layout::indented));
  ThenTake<GeneralResponse> tell = [](const GeneralResponse& answer) {
    DebugLog::Log("Submit banner events successfully!", answer.success ? "True" : "False");
  };
  Post(Banners(), "/events", request, tell, [] { DebugLog::LogError("Submit banner events failed!"); });
}

// ---- events with songs ----

void EventServerClient::Answer(IEventServer& events) {
  static const auto function = [] {
    return CloudFunction{GameConfig.CLOUD_FUNCTIONS_URL, "songEvents", GameConfig.CLIENT_DATA_TOKEN};
  };
  auto all = [](const char* path) {
    return [path](auto onSuccess, auto onFailed) { Get(function(), path, {}, onSuccess, onFailed); };
  };
  auto page = [](const char* path) {
    return [path](const FilterableRequest& request, auto onSuccess, auto onFailed) {
      const RequestFilter& filter = request.filter;
      Get(function(), path,
          Queries{{"pageIndex", Key(filter.pageIndex)},
                  {"pageSize", Key(filter.pageSize)},
                  {"keyword", filter.keyword}},
          onSuccess, onFailed);
    };
  };
  events.GetAllEvents.answer = all("/events");
  events.GetUpToDateEvents.answer = all("/events/upToDate");
  events.GetExpiredEvents.answer = page("/events/expired");
  events.GetSongEvents.answer = page("/songs/eventSong");
}

}  // namespace quorvel
