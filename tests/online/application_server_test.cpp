/*
 * Checks what the game hears from its online server, with two kinds of it. The mock stands in and
 * answers within the call; the scripted one plays company, a foe and friends who act as frames go
 * by. Requests go out through the server's questions, answers come back through callbacks, and
 * events reach listeners, whose names are collected in one string so that their order can be
 * compared. The last tests read events with songs from JSON and grant their rewards.
 */
#include "online/client/application_server.h"

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/new_player.h"
#include "core/time/time_helper.h"
#include "engine/assets/assets.h"
#include "engine/driver/console.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"
#include "online/client/scripted_server.h"
#include "online/client/server_commands.h"

using namespace quorvel;
using namespace std::chrono_literals;

namespace {

struct ApplicationServers : NewPlayer {
  ApplicationServers() { GameConfig.IS_ENABLE_ONLINE_MODE = 1; }
  ~ApplicationServers() override {
    // The server is static and would outlive the test. This body runs before the members are
    // destroyed, so the world and the listener are still there when the server goes.
    ApplicationServerHost::server.reset();
    PlayerData::IsDebugMode = false;
  }
  void Play(float seconds) {
    // Scripted answers come with frames and not with real time, so 1.2 seconds are 72 frames and
    // take no waiting.
    for (int i = 0; i < std::lround(seconds * 60); ++i) world.Frame(1 / 60.f);
  }
  ScriptedServer& HaveCompany() {
    ApplicationServerHost::server = std::make_unique<ScriptedServer>();
    // The cast holds because the line above has just made this type. The reference is good until
    // the server is replaced or reset.
    return static_cast<ScriptedServer&>(*ApplicationServerHost::server);
  }

  std::string heard;  // in its order
  template <class... Args>
  void Hear(const std::string& name, Event<Args...>& event) {
    // The arguments of the event are dropped, and only its name is noted. The name is captured by
    // copy, as the caller's string is gone by the time the event is raised.
    event.Add(&host, [this, name](const auto&...) { heard += name + " "; });
  }

  LogCapture log;
  World world;
  // Made inside the world, so it has to be declared after it.
  Component& host = Object::Make("listener").Add<Component>();
};

}  // namespace

// ---- the one that stands in ----

TEST_F(ApplicationServers, AnswerOnlyWhileOnlineModeIsOn) {
  // Switching off again at the end shows that the mode is looked up at each question and not once
  // for all.
  for (int isOn : {0, 1, 0}) {
    GameConfig.IS_ENABLE_ONLINE_MODE = isOn;
    auto board = Ask(ApplicationServerHost::Server().GetLeaderBoard);
    board.Step();
    EXPECT_EQ(board.Take().has_value(), isOn == 1);
  }
}

TEST_F(ApplicationServers, AreToldOnceThatThePlayerIsThereAndOfEveryScene) {
  // An empty object is enough for a scene that can be loaded.
  WriteFile(home / "scenes/Here.json", "{}");
  Assets::Reset();
  Assets::AddRoot(home);
  int online = 0;
  auto& server = ApplicationServerHost::Server();
  server.Statement.BroadcastOnline.answer = [&] { ++online; };
  // Asking for the instance brings the host into the world. It is the host that announces the
  // player, once, however many scenes follow.
  ApplicationServerHost::Instance();
  Play(0.1f);
  Hear("lost", server.OnCoinSpent);
  server.MatchMaking.Find(std::make_shared<MatchFindingRequest>());
  EXPECT_TRUE(server.MatchMaking.CurrentRequest);

  Scenes::Load("Here");
  Play(0.5f);
  // The listener was added before the scene changed, so nothing may reach it now. The search for a
  // match has ended with the old scene as well.
  server.SpendCoin({});
  EXPECT_EQ(heard, "");
  EXPECT_FALSE(server.MatchMaking.CurrentRequest);
  EXPECT_EQ(online, 1);
  Assets::Reset();
}

TEST_F(ApplicationServers, TellListenersBeforeWhoeverAsked) {
  MockApplicationServer server;
  Hear("event", server.OnPlayerLoaded);
  server.GetPlayer({}, [&](const Jov::Online::PlayerPtr& player) { heard += player->name; });
  // The event comes first, so listeners have already seen the player when the asker goes on.
  EXPECT_EQ(heard, "event Mock Player");
}

TEST_F(ApplicationServers, LeaveCoinsAloneUnlessTheyGiveSome) {
  PlayerData::SetCoin(250);
  MockApplicationServer server;
  int remaining = 0, withBonus = 0;
  server.SpendCoin({}, [&](const SpendCoinResponse& answer) { remaining = answer.remainCoin; });
  server.OnWatchedCoinAds({}, [&](const OnWatchedCoinAdsResponse& answer) { withBonus = answer.coin; });
  // The mock counts from the player's 250 coins, 100 less or 10 more, but only reports the sums.
  // Storing them is left to whoever asked; CheatCoin alone writes, making 290.
  EXPECT_EQ(remaining, 150);
  EXPECT_EQ(withBonus, 260);
  EXPECT_EQ(PlayerData::GetCoin(), 250);

  CheatCoinRequest request;
  request.coin = 40;
  server.CheatCoin(request);
  EXPECT_EQ(PlayerData::GetCoin(), 290);
}

TEST_F(ApplicationServers, HandOutOnlyFilesThatAreThere) {
  MockApplicationServer server;
  WriteFile(home / "chart", "notes");
  // The address is the same both times, so it is the file on disk that decides between text and
  // failure.
  for (const char* file : {"chart", "none"})
    server.DownloadPublicFile(
        "https://a.example/x", home / file, [&](const std::string& text) { heard += text + " "; },
        [&] { heard += "failed "; });
  EXPECT_EQ(heard, "notes failed ");
}

TEST_F(ApplicationServers, KeepFilesWithinThePlayersData) {
  SetDataFolder(home / "player");
  WriteFile(home / "secret", "1");
  std::filesystem::create_directory(home / "player");
  // The link lies inside the player's folder but leads out of it, so comparing the text of a path
  // would not be enough to keep it in.
  std::filesystem::create_symlink(home, home / "player/way-out");
  auto& storage = ApplicationServerHost::Server().Storage;
  const Then no = [this] { heard += "no "; };
  const auto say = [this](const auto& text) { heard += text + " "; };
  const std::string elsewhere = home / "secret";
  // The first path stays inside. The others leave by the parent folder, by the link and by an
  // absolute path, and each has to be refused by all four calls.
  for (auto& path :
       {std::string("songs/tilt"), std::string("../secret"), std::string("way-out/secret"), elsewhere}) {
    heard.clear();
    storage.Write("", path, "2", say, no);
    storage.Read(path, say, no);
    storage.Delete(
        path, [this](auto&) { heard += "gone "; }, no);
    // The file is gone by now, so deleting it again fails even for the good path. The callback for
    // success may be left empty.
    storage.Delete(path, {}, no);
    EXPECT_EQ(heard, path == "songs/tilt" ? "songs/tilt 2 gone no " : "no no no no ") << path;
  }
  EXPECT_EQ(ReadFile(home / "secret"), "1");
}

TEST_F(ApplicationServers, FailWhereAServerHasNoAnswer) {
  // The plain interface has no answers set, which must count as a failure and not as silence, or
  // the asker would wait forever.
  IApplicationServer broken;
  broken.GetAllFriends({}, {}, [&] { heard += "failed"; });
  broken.GetAllFriends({});  // nobody cares
  EXPECT_EQ(heard, "failed");
}

TEST_F(ApplicationServers, OpenTheWeeksThatStoryOrServerHasOpened) {
  PlayerTrophy trophies;
  // Without a level controller in the world the first week is open.
  EXPECT_EQ(trophies.MaxWeek(), 1);

  auto& level = world.Kept().Add<LevelController>();
  level.songData = std::make_shared<SongData>();
  // The 99 is not taken as it stands: with an empty catalogue the week that counts is the local
  // one.
  trophies.maxWeek = 99;
  EXPECT_EQ(trophies.MaxWeek(), level.weeks.GetMaxWeekLocal());
}

// ---- company ----

TEST_F(ApplicationServers, FindAFoeWhoSingsAlong) {
  auto& match = HaveCompany().MatchMaking;
  Hear("found", match.OnFoundFoe);
  Hear("starts", match.OnStartingGame);
  Hear("ready", match.OnFoeReadyToStartGame);
  Hear("ended", match.OnGameFinished);
  int sung = 0;
  match.OnFoeScoreUpdated.Add(
      &host, [&](const UpdatingFoeScoreResponse& score) { sung = score.totalHit + score.totalMiss; });

  match.Find(std::make_shared<MatchFindingRequest>());
  // The foe is not found within the call; it takes frames, so listeners added right after it would
  // still be in time.
  EXPECT_EQ(heard, "");
  Play(1.2f);
  match.SendReadyToStartGame("game", "me");
  UpdatingPlayerScoreRequest score;
  score.totalHit = 12;
  match.UpdateScore("game", "me", score);
  Play(0.6f);
  match.FinishGame("game", "ann", "me");
  Play(0.6f);
  EXPECT_EQ(heard, "found starts ready ended ");
  // The sum of hits and misses is compared, since the foe may miss where the player hits.
  EXPECT_EQ(sung, 12) << "as far as the player is";
}

TEST_F(ApplicationServers, HaveFriendsWhoComeAndGo) {
  auto& server = HaveCompany();
  // The number after a name is the relationship: 0 for an invitation to the player, 1 for one the
  // player sent, 2 for friends. The string is returned at once, so this relies on the server
  // answering within the call.
  auto names = [&] {
    std::string all;
    server.GetAllFriends({}, [&](const GetAllFriendsResponse& answer) {
      for (auto& each : answer.OrderredFriends()) all += each.name + std::to_string(each.relationship) + " ";
    });
    return all;
  };
  EXPECT_EQ(names(), "Ann2 Bo2 Cleo0 Dov1 ");
  server.AcceptFriendInvitation("cleo", "me");
  server.DeclineFriend("ann", "me");
  // Declining takes the other one off the list whichever side is named first: once it ends a
  // friendship, once it withdraws an invitation.
  server.DeclineFriend("me", "dov");
  EXPECT_EQ(names(), "Bo2 Cleo2 ");

  SearchPlayerRequest request;
  // Small letters find Mossop, so the search does not mind the case.
  request.keyword = "mos";
  request.size = 10;
  server.SearchPlayers(request, [&](const SearchPlayerResponse& found) {
    for (auto& each : found.players) server.Friendship.InviteFriend("me", "Me", each.playerId);
  });
  EXPECT_EQ(names(), "Bo2 Cleo2 Mossop1 ");
  Play(25);
  EXPECT_EQ(names(), "Bo2 Cleo2 Mossop2 ");

  // A set keeps one entry for each value, so a size of 2 means that the friend was seen both
  // coming and going.
  std::set<bool> seen;
  server.Friendship.OnFriendConnectionChanged.Add(&host,
                                                  [&](auto&, bool isOnline) { seen.insert(isOnline); });
  server.Friendship.ListenToFriendConnection("bo");
  Play(70);
  EXPECT_EQ(seen.size(), 2u);
}

TEST_F(ApplicationServers, RaiseWhateverTheyCanTell) {
  auto& server = HaveCompany();
  auto& match = server.MatchMaking;
  Hear("OnFoundFoe", match.OnFoundFoe);
  Hear("OnStartingGame", match.OnStartingGame);
  Hear("OnFoeReadyToStartGame", match.OnFoeReadyToStartGame);
  Hear("OnFoeScoreUpdated", match.OnFoeScoreUpdated);
  Hear("OnFoeEmoji", match.OnFoeEmoji);
  Hear("OnFoePauseGame", match.OnFoePauseGame);
  Hear("OnFoeResumeGame", match.OnFoeResumeGame);
  Hear("OnFoeQuitGame", match.OnFoeQuitGame);
  Hear("OnGameFinished", match.OnGameFinished);
  Hear("OnMatchInvitations", match.OnMatchInvitations);
  Hear("OnMatchInvitationDeclined", match.OnMatchInvitationDeclined);
  Hear("OnFriendInvitations", server.Friendship.OnFriendInvitations);
  Hear("OnFriendConnectionChanged", server.Friendship.OnFriendConnectionChanged);
  Hear("OnAuthenticated", server.Authentication.OnAuthenticated);
  Hear("OnAuthenticationFailed", server.Authentication.OnAuthenticationFailed);
  Hear("OnCoinSpent", server.OnCoinSpent);
  Hear("OnCoinAdsWatched", server.OnCoinAdsWatched);
  Hear("OnPlayerLoaded", server.OnPlayerLoaded);
  // The names listened to above and those raised here must match. One that is missing above would
  // leave the string empty, and one that raises a neighbour too would add a second word.
  for (const char* event :
       {"OnFoundFoe", "OnStartingGame", "OnFoeReadyToStartGame", "OnFoeScoreUpdated", "OnFoeEmoji",
        "OnFoePauseGame", "OnFoeResumeGame", "OnFoeQuitGame", "OnGameFinished", "OnMatchInvitations",
        "OnMatchInvitationDeclined", "OnFriendInvitations", "OnFriendConnectionChanged", "OnAuthenticated",
        "OnAuthenticationFailed", "OnCoinSpent", "OnCoinAdsWatched", "OnPlayerLoaded"}) {
    heard.clear();
    server.Raise({event});
    EXPECT_EQ(heard, event + std::string(" "));
  }
  EXPECT_THROW(server.Raise({"OnNothing"}), std::invalid_argument);
}

TEST_F(ApplicationServers, FailOrAreSilentWhereAScriptSaysSo) {
  AddServerCommands();
  HaveCompany();
  auto board = [&] {
    heard.clear();
    // Silence leaves the string empty, which tells it apart from an answer and from a failure.
    ApplicationServerHost::Server().GetLeaderBoard([&](auto&) { heard = "answered"; },
                                                   [&] { heard = "failed"; });
    return heard;
  };
  EXPECT_TRUE(Console::Run("answer GetLeaderBoard fails"));
  EXPECT_EQ(board(), "failed");
  EXPECT_TRUE(Console::Run("answer GetLeaderBoard never"));
  EXPECT_EQ(board(), "");
  // The last fate set is the ordinary one, so later questions of this name are answered again.
  EXPECT_TRUE(Console::Run("answer GetLeaderBoard comes"));
  EXPECT_EQ(board(), "answered");
  // A question nobody knows and a fate nobody knows are both refused.
  for (const char* mistake : {"answer GetLeaderboards fails", "answer GetLeaderBoard soon"})
    EXPECT_FALSE(Console::Run(mistake)) << mistake;
}

// ---- events with songs ----

TEST_F(ApplicationServers, PublishEventsForATime) {
  // Dates are written relative to now, so the test does not grow old.
  auto date = [](Ticks later) { return (TimeHelper::GetNow() + later).Text("yyyy-MM-dd HH:mm:ss"); };
  const auto answer = FromJson<GetEventResponse>(
      R"({"events": [{"eventId": "later", "type": "Mode", "publishDate": ")" + date(1h) +
      R"(", "expireDate": ")" + date(2h) + R"("}, {"eventId": "login", "type": "Login"},
      {"eventId": "now", "type": "Mode", "publishDate": ")" +
      date(-1h) + R"(", "expireDate": ")" + date(1h) + R"(", "songs": [{"identifier": "s1", "coin": 50}]},
      {"eventId": "broken", "type": "Mode", "expireDate": "soon"}]})");
  std::string states;
  for (auto& event : answer->ModeGameEvents())
    states += event.EventId + (event.Published() ? " published " : " ") + (event.Expired() ? "expired " : "");
  // The login is no Mode event and is left out. A date that cannot be read counts as expired, and
  // an event without a publish date is not published.
  EXPECT_EQ(states, "broken expired now published later ");
}

TEST_F(ApplicationServers, PayForTheSongsOfAnEvent) {
  SongEvent song;
  song.coin = 50;
  song.rewardCharacter.characterId = "moth";
  song.rewardCharacter.name = "Moth";
  song.rewardCharacter.avatarUrl = "https://a.example/moth.png";
  PlayerData::SetCoin(5);
  std::string granted;
  for (auto& reward : song.Rewards())
    reward.Grant([&, label = reward.Label] { granted += label + " "; }, [&] { granted += "failed "; });
  EXPECT_EQ(granted, "50 Moth ");
  EXPECT_EQ(PlayerData::GetCoin(), 55);
}
