#include "online/client/server_clients.h"

#include "ads/cloud_ads_banner.h"
#include "content/look_kinds.h"
#include "core/modes.h"
#include "core/values/backup_data.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "downloads.h"
#include "online/client/geo_country.h"
#include "online/client/gs_rest_api.h"
#include "online/client/hit_counter.h"
#include "online/client/player_info_controller.h"
#include "online/client/player_pp_system.h"

using namespace quorvel;
using backend::Listener;
using backend::Reply;

namespace {

class Servers : public Downloads {
 protected:
  Servers() {
    ConnectToServers();
    PlayerData::IsDebugMode = true;  // writes all log lines
    GameConfig.IS_CALL_API_REQUEST = 1;
    GameConfig.CLOUD_FUNCTIONS_URL = GameConfig.TIME_FUNCTION_URL = GameConfig.LEADERBOARD_FUNCTIONS_URL =
        listener.url;
    GameConfig.SONG_LEADERBOARD_TOKEN = "boards";
    GameConfig.TIME_TOKEN = "clock";
    GameConfig.SUPPORTER_TOKEN = "support";
    GameConfig.CLIENT_DATA_TOKEN = "data";
    GameConfig.USER_ASSET_TOKEN = "pictures";
    preferences.Set("DeviceIdKey", "dev");
    preferences.Set("PlayerSecretKey", "hers");
    MainStorage::SetPlayerName("Ann");
    MainStorage::SetPlayerAvatarId("pip");
  }
  ~Servers() override {
    PlayerData::IsDebugMode = false;
    ApplicationClient::Forget();
  }

  // How a question ends: "yes", "no", or "" when nobody has heard anything for a while.
  std::string end;
  struct {
    std::string& end;
    void operator()(const auto&) const { end += "yes"; }
  } yes{end};
  Then no = [this] { end += "no"; };
  std::string Ask(const std::function<void()>& question) {
    end.clear();
    question();
    for (int frames = 0; frames < 5000 && end.empty(); ++frames) Frame();
    return end;
  }

  Reply reply{.body = "{}"};
  Listener listener{[this](const backend::Request&) { return reply; }};
};

// The same JSON without its layout.
std::string Compact(std::string json) {
  std::erase_if(json, [](char c) { return c == '\n' || c == ' '; });
  return json;
}

}  // namespace

TEST_F(Servers, HearWhatTheyKnowInTheirOwnWords) {
  const std::string app = GamePlayer::GamePackageId();
  const std::string who = R"({"deviceId":"dev","gamePackageId":")" + app + R"(","os":"android")";
  auto& boards = ApplicationClient::LeaderboardClient();
  auto& support = ApplicationClient::SupporterClient();
  IEventServer events;
  AnswerEvents(events);
  FollowUsRequest follow;
  follow.email = "ann@a.example";
  SendFeedbackRequest feedback;
  feedback.feedback.content = "héllo";

  const struct {
    std::function<void()> ask;
    std::string token, target, body;
  } cases[] = {
      {[&] { ApplicationClient::ServerTimeClient().GetServerTime(yes, no); }, "clock", "GET /time/now", ""},
      {[&] { boards.GetGameModeLeaderboard(GetGameModeLeaderboardRequest(GameMode::StoryMode), yes, no); },
       "boards",
       "GET /songLeaderboard/leaderboard?leaderboardKey=" + app + "_StoryMode&top=100&before=2&deviceId=dev",
       ""},
      {[&] { boards.GetTotalPPLeaderboard(GetTotalPPLeaderboardRequest("pp 10&"), yes, no); }, "boards",
       "GET /songLeaderboard/leaderboard?leaderboardKey=" + app + "_pp%2010%26&deviceId=dev&top=100&before=2",
       ""},
      {[&] {
         boards.GetPlayerPPLeaderboard(GetPlayerPPLeaderboardRequest("pp10", "other_Bo_x|gold"), yes, no);
       },
       "boards", "GET /songLeaderboard/leaderboard?leaderboardKey=" + app + "_pp10_other&top=25", ""},
      {[&] {
         boards.PostSongScore({"fog", GameMode::FreePlayNoteUp, 12}, yes, no);
       },
       "boards", "POST /songLeaderboard/leaderboard",
       who + R"(,"userKey":"dev_Ann_pip|default","leaderboardKey":")" + app +
           R"(_FreePlayNoteUp_fog","value":12,"gameMode":7})"},
      {[&] {
         boards.PostPlayerPP({"pp10", "fog_bank", 70, 120, Difficulty::hard, 1.5f}, yes, no);
       },
       "boards", "POST /songLeaderboard/leaderboard",
       R"({"deviceId":"fog+bank","gamePackageId":")" + app +
           R"(","os":"android","userKey":"fog+bank_2_120_1.5","leaderboardKey":")" + app +
           R"(_pp10_dev","value":70,"maxRank":25})"},
      {[&] {
         boards.PostLeaderboard({"regatta", 200, -1}, yes, no);
       },
       "boards", "POST /songLeaderboard/leaderboard",
       who + R"(,"leaderboardKey":")" + app +
           R"(_regatta","userKey":"dev_Ann_pip|default|-1","value":200,"maxRank":100})"},
      {[&] {
         ApplicationClient::PlayerInfoClient().PostPlayerInfo(
             PostPlayerInfoRequest({PlayerInfoRowType::FavoriteSong, 3, "fog"}), yes, no);
       },
       "boards", "POST /songLeaderboard/leaderboard",
       who + R"(,"userKey":"FavoriteSong_fog","leaderboardKey":")" + app + R"(_PlayerInfo1_dev","value":3})"},
      {[&] { support.GetUserInformation(yes, no); }, "support",
       "GET /supporter/user-information?os=android&deviceId=dev&gamePackageId=" + app, ""},
      {[&] { support.FollowUs(follow, yes, no); }, "support", "POST /supporter/follow-us",
       who + R"(,"email":"ann@a.example"})"},
      {[&] { support.SendFeedback(feedback, yes, no); }, "support", "POST /supporter/feedback",
       R"({"feedback":{"userId":"dev","type":0,"gamePackageId":")" + app +
           R"(","email":"","content":"héllo"}})"},
      {[&] { ApplicationClient::AdsBannerClient().GetBanners(yes, no); }, "data",
       "GET /adsBanners?gamePackageId=" + app + "&os=android", ""},
      {[&] { ApplicationClient::BackupClient().Restore("my id", yes, no); }, "data",
       "GET /clientData/restore?backupDataId=my%20id&deviceId=dev&os=android", ""},
      {[&] { events.GetUpToDateEvents(yes, no); }, "data", "GET /songEvents/events/upToDate", ""},
      {[&] { events.GetSongEvents({}, yes, no); }, "data",
       "GET /songEvents/songs/eventSong?pageIndex=0&pageSize=10&keyword=", ""},
  };
  for (auto& [ask, token, target, body] : cases) {
    EXPECT_NE(Ask(ask), "") << target;
    const backend::Request asked = listener.Asked().back();
    EXPECT_EQ(asked.method + " " + asked.target, target);
    EXPECT_EQ(asked.Header("cloudtoken"), token);
    EXPECT_EQ(Compact(asked.body), body);
    EXPECT_EQ(asked.Header("content-type"), body.empty() ? "" : "application/json");
  }
  for (auto& line : log.lines) EXPECT_EQ(line.find("my%20id"), line.npos) << line;
  EXPECT_TRUE(log.Has("/clientData/restore?backupDataId=..."));
}

TEST_F(Servers, AnswerEachQuestionOnceOrFail) {
  auto readsBoard = [&] {
    ApplicationClient::LeaderboardClient().GetLeaderboard(GetLeaderboardRequest("e"), yes, no);
  };
  auto postsScore = [&] {
    ApplicationClient::LeaderboardClient().PostSongScore({"s", GameMode::FreePlay, 1}, yes, no);
  };
  auto postsFeedback = [&] { ApplicationClient::SupporterClient().SendFeedback({}, yes, no); };
  auto movesProgress = [&] { ApplicationClient::BackupClient().Backup("id", yes, no); };
  IApplicationServer players;
  AnswerBattles(players);
  auto asksRank = [&] { players.GetPlayerRank({}, yes, no); };
  WebRequest::longest = 1;
  const struct {
    const char* what;
    std::function<void()> ask;
    Reply reply;
    const char* end;
  } cases[] = {
      {"a board", readsBoard, {.body = R"({"board": []})"}, "yes"},
      {"an error instead of a board", readsBoard, {.status = 404, .body = "{}"}, "no"},
      {"half a board", readsBoard, {.body = R"({"board": [{"playerId")"}, "no"},
      {"a number instead of a board", readsBoard, {.body = R"({"board": 7})"}, "no"},
      {"nothing", readsBoard, {}, "no"},
      {"null", readsBoard, {.body = "null"}, "no"},
      {"a refusal that says so", postsFeedback, {.status = 500, .body = R"({"success": false})"}, "yes"},
      {"a page in place of an answer", postsFeedback, {.status = 500, .body = "<html>"}, "no"},
      {"an error that calls itself a success",
       movesProgress,
       {.status = 500, .body = R"({"success": true})"},
       "no"},
      {"a byte now and then",
       readsBoard,
       {.body = R"({"board": []})", .way = backend::Way::slowly, .seconds = 20},
       "no"},
      {"a rank in its envelope", asksRank, {.body = R"({"result": "{\"rank\": 3}"})"}, "yes"},
      {"a rank without one", asksRank, {.body = R"({"rank": 3})"}, "no"},
      {"an envelope with half a rank", asksRank, {.body = R"({"result": "{\"rank\": "})"}, "no"},
      {"an error in an envelope", asksRank, {.status = 500, .body = R"({"result": "{\"rank\": 3}"})"}, "no"},
      {"too much",
       asksRank,
       {.body = R"({"result": "{\"rank\": 3}", "more": ")" + std::string(6 << 20, 'x') + "\"}"},
       "no"},
      {"a score that was not kept", postsScore, {.status = 500, .body = R"({"error": "full"})"}, "no"},
      {"a broken connection", postsScore, {.body = "{}", .way = backend::Way::cutOff}, "no"},
  };
  for (auto& one : cases) {
    reply = one.reply;
    EXPECT_EQ(Ask(one.ask), one.end) << one.what;
  }
  WebRequest::longest = 60;
  const auto asked = listener.Asked().size();
  GameConfig.IS_CALL_API_REQUEST = 0;
  EXPECT_EQ(Ask(readsBoard), "no") << "switched off";
  GameConfig.IS_CALL_API_REQUEST = 1;
  GameConfig.IS_ENABLE_SONG_LEADERBOARD = 0;
  EXPECT_EQ(Ask(postsScore), "no") << "songs have no boards";
  GameConfig.LEADERBOARD_FUNCTIONS_URL = "";
  EXPECT_EQ(Ask(readsBoard), "no") << "there is no server";
  EXPECT_EQ(listener.Asked().size(), asked);
}

TEST_F(Servers, AnswerWhateverPlayersAskAboutEachOther) {
  const backend::LocalServer town{{.content = home / "server", .data = home / "town"}};
  Assets::AddRoot(town.SettingsFolder());
  ConnectToServers();
  IApplicationServer players;
  AnswerBattles(players);
  SongTrophy song;
  song.songId = "fog";
  song.playerId = "dev";
  song.recordingNotes.resize(3);
  UnlockWeekRequest week;
  week.playerId = "dev";
  const GameResources hat = GameResources::CreateCharacter("hat", "Hat", true);
  GetPlayerRequest player;
  player.playerId = "dev";
  GetPlayerRankRequest rank;
  rank.playerId = "dev";
  OnlineUpdatePlayerNameRequest name;
  name.playerId = "dev";
  OnWatchedCoinAdsRequest ad;
  ad.playerId = "dev";
  GetAllFriendsRequest friends;
  friends.playerId = "dev";

  const std::pair<const char*, std::function<void()>> questions[] = {
      {"/getPlayer", [&] { players.GetPlayer(player, yes, no); }},
      {"/setPlayerInfo", [&] { players.SetPlayerInfo(SetPlayerInfoRequest(GamePlayer()), yes, no); }},
      {"/updatePlayerName", [&] { players.UpdatePlayerName(name, yes, no); }},
      {"/updatePlayerAvatar",
       [&] {
         players.UpdatePlayerAvatar(
             "dev", 7, [&](int avatar) { end = avatar == 7 ? "yes" : "no"; }, no);
       }},
      {"/checkGameVersion", [&] { players.CheckGameVersion(yes, no); }},
      {"/onWatchedCoinAds", [&] { players.OnWatchedCoinAds(ad, yes, no); }},
      {"/getRandomFoeForPlayer",
       [&] {
         players.GetFakeFoe(
             {}, [&](auto& foe) { end = FakeFoe::Read(foe) ? "yes" : "no"; }, no);
       }},
      {"/winSong", [&] { players.WinSong(song, yes, no); }},
      {"/loseSong", [&] { players.LoseSong(song, yes, no); }},
      {"/cheatTrophy", [&] { players.CheatTrophy("dev", 40, yes, no); }},
      {"/cheatMaxWeek", [&] { players.UnlockWeek(week, yes, no); }},
      {"/getAllUnlockWeeks",
       [&] {
         players.GetAllUnlockWeeks([&](auto& all) { end = all.unlockWeeks.empty() ? "no" : "yes"; }, no);
       }},
      {"/getWeekDetail",
       [&] { players.GetWeekDetail([&](auto& all) { end = all.weeks.empty() ? "no" : "yes"; }, no); }},
      {"/getLeaderBoardv2", [&] { players.GetLeaderBoard(yes, no); }},
      {"/getPlayerRank", [&] { players.GetPlayerRank(rank, yes, no); }},
      {"/getAllFriends", [&] { players.GetAllFriends(friends, yes, no); }},
      {"/searchPlayer", [&] { players.SearchPlayers({}, yes, no); }},
      {"/getUnlockedResource",
       [&] {
         players.GetGameResource({"dev", GameResourceType::note}, yes, no);
       }},
      {"/getResourceDetail",
       [&] { players.GetGameResourceDetail(GetGameResourceDetailRequest(GameResourceType::note), yes, no); }},
      {"/addCharacter", [&] { players.AddGameResource(AddCharacterResourceRequest(hat, "dev"), yes, no); }},
      {"/addGirlFriend",
       [&] { players.AddGameResource(AddaddGirlFriendResourceRequest(hat, "dev"), yes, no); }},
      {"/addOpponent", [&] { players.AddGameResource(AddOpponentResourceRequest(hat, "dev"), yes, no); }},
      {"/addNote", [&] { players.AddGameResource(AddNoteResourceRequest(hat, "dev"), yes, no); }},
      {"/addStage", [&] { players.AddGameResource(AddStageResourceRequest(hat, "dev"), yes, no); }}};
  for (auto& [path, ask] : questions) {
    EXPECT_EQ(Ask(ask), "yes") << path;
    EXPECT_EQ(town.Asked().back().path, path);
  }
  auto tells = [&](const std::string& path, const std::function<void()>& tell) {
    tell();
    for (int frames = 0; frames < 5000 && town.Asked().back().path != path; ++frames) Frame();
    EXPECT_EQ(town.Asked().back().path, path);
  };
  tells("/saveSongTrophy", [&] { players.SaveSong(song); });
  tells("/acceptFriend", [&] { players.AcceptFriendInvitation("cleo", "dev"); });
  tells("/declineFriend", [&] { players.DeclineFriend("dev", "bo"); });
  tells("/inviteFriend", [&] { players.Friendship.InviteFriend("dev", "Ann", "town-0"); });

  const backend::Request asked = town.Asked().back();
  const std::string who =
      R"("sourceVersion":"5.9.3","deviceId":"dev","gameVersion":"5.9.3","clientPackageId":")" +
      GamePlayer::GamePackageId() + '"';
  EXPECT_EQ(Compact(asked.body), R"({"data":{"playerId":")" + BattleGameConfiguration::PlayerId() +
                                     R"(","friendId":"town-0","context":{)" + who + "}}}");
  EXPECT_EQ(asked.Header("gameversion") + asked.Header("cloudtoken"), "5.9.3" + GameConfig.CLIENT_DATA_TOKEN);
}

TEST_F(Servers, FillABoardWithNoMoreThanWasAskedFor) {
  reply.body = R"({"board": [{"playerId": "a_1_9_1"})";
  for (int i = 0; i < 60000; ++i) reply.body += R"(, {"playerId": "b_1_9_1"})";
  reply.body += "]}";
  auto count = [&](const GetPlayerPPLeaderboardResponse& answer) {
    end = std::to_string(answer.board.size());
  };
  EXPECT_EQ(Ask([&] {
              ApplicationClient::LeaderboardClient().GetPlayerPPLeaderboard({"pp", ""}, count, no);
            }),
            "25");
}

TEST_F(Servers, BringProgressToAnEmptyDeviceOrChangeNothing) {
  PlayerData::SetCoin(1234567);
  PlayerData::SetHighScore(GameMode::FreePlay, "a-song-of-tomorrow", 99);
  PlayerData::SetNoteColor("neon", Color(0.1f, 0.2f, 0.3f), 0);
  LookKind::Of(Look::pause).Use("neon");
  CustomObjectResource guest;
  guest.id = "guest";
  guest.cloudAssetUrl = "https://guests/guest";
  LookKind::Of(Look::player).Receive({guest});
  LookKind::Of(Look::player).Use("guest");
  auto present = [&] {
    auto values = preferences.All();
    for (auto parcels : {"SentParcels", "UnpackedParcels"}) values.erase(parcels);
    return values;
  };
  const auto all = present();
  auto& client = ApplicationClient::BackupClient();

  reply.body = R"({"success": false})";
  EXPECT_EQ(Ask([&] { client.Backup("id", yes, no); }), "no");
  EXPECT_EQ(present(), all);
  reply.body = R"({"success": true})";
  EXPECT_EQ(Ask([&] { client.Backup("id", yes, no); }), "yes");
  EXPECT_FALSE(preferences.Has("PlayerCoin"));
  EXPECT_EQ(MainStorage::GetCustomGamePause(), "");
  EXPECT_TRUE(MainStorage::GetSelectedCloudSongCharacter().IsDefault());

  const std::string sent = listener.Asked().back().body;
  const auto begin = sent.find('[');
  const std::string answer = "{\"backupDatas\": " + sent.substr(begin, sent.rfind(']') + 1 - begin) + "}";
  const auto empty = preferences.All();
  for (const std::string& broken :
       {answer.substr(0, answer.size() / 2), std::string(R"({"backupDatas": []})")}) {
    reply.body = broken;
    EXPECT_EQ(Ask([&] { client.Restore("id", yes, no); }), "no");
    EXPECT_EQ(preferences.All(), empty);
  }
  reply.body = answer;
  EXPECT_EQ(Ask([&] { client.Restore("id", yes, no); }), "yes");
  EXPECT_EQ(present(), all);
}

TEST_F(Servers, LetThePointsOfAllSongsMoveAlong) {
  const std::string table = "pp10";
  auto sing = [&](const std::string& song, int pp) {
    PlayerPPSystem::IsNewTopPP(table, song, pp);
    PlayerPPSystem::SaveSongPP(table, song, pp);
    PlayerInfoController::CountTimePlaySong(song);
  };
  auto& client = ApplicationClient::BackupClient();
  for (int pp : {300, 200}) sing("tide", pp);
  sing("tilt", 100);
  PlayerData::SetTotalPPAllTimeCloud(400);  // as this device has told
  reply.body = R"({"success": true})";
  EXPECT_EQ(Ask([&] { client.Backup("id", yes, no); }), "yes");
  const std::string sent = listener.Asked().back().body;

  preferences.DeleteAll();
  sing("tilt", 150);
  const auto begin = sent.find('[');
  reply.body = "{\"backupDatas\": " + sent.substr(begin, sent.rfind(']') + 1 - begin) + "}";
  EXPECT_EQ(Ask([&] { client.Restore("id", yes, no); }), "yes");
  EXPECT_EQ(PlayerPPSystem::GetTotalPP(table), 450);
  EXPECT_EQ(PlayerPPSystem::GetWeightedTotalPP(table), 300 + 144);
  EXPECT_EQ(PlayerInfoController::GetSongPlayMost()->songId, "tide");
  EXPECT_EQ(PlayerData::GetTotalPPAllTimeCloud(), 0) << "nobody would hear of this device's player";
}

TEST_F(Servers, HearOfMovedProgressUntilTheySayWhatBecameOfIt) {
  const struct {
    const char* what;
    Reply sent;
    bool isDone, staysHere;
  } cases[] = {
      {"it has come", {.body = R"({"success": true})"}, true, false},
      {"it was refused", {.status = 507, .body = R"({"success": false})"}, false, true},
      {"the connection broke", {.body = R"({"success": true})", .way = backend::Way::cutOff}, false, false},
      {"an error that calls itself a success", {.status = 500, .body = R"({"success": true})"}, false, false},
      {"a page of somebody else", {.body = "<html>"}, false, false},
      {"no word of it", {.body = "{}"}, false, false}};
  for (auto& one : cases) {
    Reply taken = one.sent;
    Listener server{[&](const backend::Request& request) {
      return request.method == "GET" ? Reply{.status = 404} : taken;
    }};
    GameConfig.CLOUD_FUNCTIONS_URL = server.url;
    PlayerData::SetCoin(5000);
    EXPECT_EQ(Ask([&] { ApplicationClient::BackupClient().Backup("id", yes, no); }),
              one.isDone ? "yes" : "no")
        << one.what;
    EXPECT_EQ(PlayerData::GetCoin(), one.staysHere ? 5000 : 0) << one.what;
    EXPECT_EQ(IsProgressOnItsWay(), !one.isDone && !one.staysHere) << one.what;
    const std::string first = server.Asked().back().body;
    taken = {.body = R"({"success": true})"};
    for (int frames = 0; frames < 5000 && IsProgressOnItsWay(); ++frames) Frame();
    EXPECT_FALSE(IsProgressOnItsWay()) << one.what;
    EXPECT_EQ(server.Asked().back().body, first) << one.what;
  }
  PlayerData::SetCoin(30);
  GameConfig.CLOUD_FUNCTIONS_URL = "http://127.0.0.1:1";
  EXPECT_EQ(Ask([&] { ApplicationClient::BackupClient().Backup("id", yes, no); }), "no");
  EXPECT_EQ(PlayerData::GetCoin(), 30);
}

TEST_F(Servers, TakePicturesAsAForm) {
  GameConfig.IS_CALL_API_REQUEST = 0;  // counts for questions only
  UploadAvatarRequest request;
  request.fileName = "dev_avatar_1.jpg";
  request.picture = Bitmap(8, 8);
  auto upload = [&] {
    ApplicationClient::PlayerInfoClient().UploadAvatar(
        request, [&](const UploadAvatarResponse& answer) { end = answer.avatarId; }, no);
  };
  reply.body = R"({"success": true, "avatarId": "custom-7"})";
  EXPECT_EQ(Ask(upload), "custom-7");
  const backend::Request asked = listener.Asked().back();
  EXPECT_EQ(asked.method + asked.target + asked.Header("cloudtoken"), "POST/userAsset/avatar/filepictures");
  const auto device = asked.body.find("name=\"deviceId\""),
             file = asked.body.find("filename=\"dev_avatar_1.jpg\"");
  EXPECT_LT(device, file);
  EXPECT_NE(asked.body.find("Content-Type: image/jpeg"), std::string::npos);
  reply.body = "thanks";
  EXPECT_EQ(Ask(upload), "no");
}

TEST_F(Servers, TellTheCountryAndTheOlderBanners) {
  std::string country;
  GameConfig.GEO_COUNTRY_URL = GameConfig.REST_BACKUP_URL = listener.url;
  auto where = [&] {
    Run(GeoCountry::GetCurrentGeoCountry(
        [&](bool ok, const std::string& code) { end = (ok ? "in " : "not ") + code; }));
  };
  reply.body = R"({"status": "success", "countryCode": "VN"})";
  EXPECT_EQ(Ask(where), "in VN");
  reply.status = 503;
  EXPECT_EQ(Ask(where), "not ");

  GameConfig.IS_USE_BACKUP_SERVER = 1;
  auto banners = [&] {
    GSHelper::RQGetAdsData("game.Android", "week", [&](const std::optional<BannerDataList>& found) {
      end = found ? found->list.front().week : "none";
    });
  };
  reply = {.body = R"({"list": [{"week": "harbour"}]})"};
  EXPECT_EQ(Ask(banners), "harbour");
  EXPECT_EQ(listener.Asked().back().target, "/ads_master.json");
  EXPECT_EQ(listener.Asked().back().body,
            R"({"get_banner_ads":true,"gameId":"game.Android","adsId":"week"})");
  for (auto* nothing : {"{}", "", "No have function", "[1"}) {
    reply.body = nothing;
    EXPECT_EQ(Ask(banners), "none") << nothing;
  }
}

TEST_F(Servers, CountTapsByTheDayOfTheCounter) {
  GameConfig.HIT_COUNTER_URL = GameConfig.PUBLIC_TIME_URL = listener.url;
  const auto today = DateTime::Now().Calendar();
  const std::string here =
      fmt::format("{}-{}-{}", int(today.year()), unsigned(today.month()), unsigned(today.day()));
  const std::pair<const char*, std::string> cases[] = {
      {R"({"year": 2031, "month": 2, "day": 7})", "2031-2-7"}, {"no idea", here}};
  for (auto& [answer, day] : cases) {
    reply.body = answer;
    const std::size_t before = listener.Asked().size();
    HitCounter::Count("home-banner");
    for (int frames = 0; frames < 5000 && listener.Asked().size() < before + 2; ++frames) Frame();
    EXPECT_EQ(listener.Asked().back().target, "/hit/lumeq/home-banner-" + day);
  }
}

TEST_F(Servers, CountAsGoneAfterSeveralFailures) {
  auto& status = Object::Make("Status").Add<NetworkConnectionStatus>();
  SetField(ClassOf<NetworkConnectionStatus>(), &status, "checkNetworkURL", listener.url);
  SetField(ClassOf<NetworkConnectionStatus>(), &status, "checkNetworkTime", 0.1);
  status.SetActive(true);
  reply.status = 500;
  for (int frames = 0; frames < 5000 && status.isConnected; ++frames) Frame();
  EXPECT_FALSE(status.isConnected);
  for (int frames = 0; frames < 200; ++frames) Frame();  // some were on their way
  const auto asked = listener.Asked().size();
  EXPECT_GE(asked, 3u);
  for (int frames = 0; frames < 200; ++frames) Frame();
  EXPECT_EQ(listener.Asked().size(), asked);
}

TEST_F(NewPlayer, IsAskedToUpdateOnlyByOtherVersionsOfThisGame) {
  const struct {
    std::vector<std::string> games;
    const char* version;
    bool applies;
  } cases[] = {{{Application::identifier}, "9", true},
               {{Application::identifier}, Application::version, false},
               {{"another.game", Application::identifier}, "9", false},
               {{}, "9", false}};
  for (auto& [games, version, applies] : cases) {
    RawCloudAdsBanner raw;
    raw.gamePackageIds = games;
    raw.gameVersion = version;
    EXPECT_EQ(ForceUpdateBanner(raw).NeedsForceUpdate(), applies) << version;
  }
}
