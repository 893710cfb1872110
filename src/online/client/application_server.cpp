/*
 * Decides who answers online calls, and builds the answers that work without a server.
 * ApplicationServerHost::Server hands out `nobody` while online mode is off, and otherwise a
 * server that ServerFactory makes on first use and that is kept from then on. The constructor of
 * IApplicationServer ties three calls to events, so whatever server derives from it reports
 * players and coins alike. MockApplicationServer fills the same calls with fixed answers or ones
 * worked out on the device.
 */
#include "online/client/application_server.h"

#include "core/debug_log.h"
#include "economy/wallet.h"
#include "online/client/mock_storage.h"

namespace quorvel {

REGISTER(ApplicationServerHost)

IApplicationServer::IApplicationServer() {
  // The event hands on a reference, so an answer without a player raises nothing.
  GetPlayer.tell = [this](const Jov::Online::PlayerPtr& player) {
    if (player) OnPlayerLoaded(*player);
  };
  SpendCoin.tell = [this](const SpendCoinResponse& answer) { OnCoinSpent(answer); };
  OnWatchedCoinAds.tell = [this](const OnWatchedCoinAdsResponse& answer) { OnCoinAdsWatched(answer); };
}

// ---- the one that there is ----

ServerFactory& ServerFactory::Instance() {
  static ServerFactory factory;
  return factory;
}

// Lasts as long as the program, so a reference to it may be kept. Its constructor ties the events
// but gives no answers.
static IApplicationServer nobody;

IApplicationServer& ApplicationServerHost::Server() {
  if (GameConfig.IS_ENABLE_ONLINE_MODE == 0) {
    static bool isTold = false;  // screens come here all the time
    // isOn is asked first, so the one warning is not used up while the log is off.
    if (DebugLog::isOn && !std::exchange(isTold, true))
      DebugLog::LogWarning("There is no application server: online features are off");
    return nobody;
  }
  if (!server) server = ServerFactory::Instance().CreateServer();
  return *server;
}

void ApplicationServerHost::Created() {
  SingletonComponent::Created();
  Scenes::changing.Add(this, [](const std::string& scene) {
    Log("OnSceneChanged changedScene = " + scene);
    // Asks the pointer and not Server(), which would create a server just to reset it.
    if (server) server->ResetServer();
  });
}

void ApplicationServerHost::Frame() {
  // The flag stays false while online mode is off, so the broadcast comes on the first frame with
  // it on. That call also creates the server if no screen has needed it yet.
  if (onlineBroadcast || GameConfig.IS_ENABLE_ONLINE_MODE == 0) return;
  Server().Statement.BroadcastOnline();
  onlineBroadcast = true;
}

// ---- the one that stands in ----

static Jov::Online::PlayerPtr MockPlayer() {
  auto player = std::make_shared<Jov::Online::Player>();
  player->playerId = "mock-player-id";
  player->name = "Mock Player";
  player->favoriteCharacter = "bf";
  player->playerTrophy.totalTrophy = 1000;
  return player;
}

static FakeFoe MockFoe(const FakeFoeRequest& request) {
  Song song;
  song.week = request.songWeek;
  FakeFoe foe;
  foe.difficulty = request.difficulty;
  // The request's default of -1 becomes 0, and the foe takes the side opposite to that.
  foe.character = OtherSide(CharacterSide(std::clamp(request.character, 0, 1)));
  foe.touchAccuracy = TrainerBot::GetTouchAccuracy(song, request.difficulty);
  foe.id = "mock-player-id";
  foe.name = "Mock Player";
  foe.totalTrophy = 1000;
  foe.favoriteCharacter = "bf";
  return foe;
}

static PlayerTrophy Trophies(int total) {
  PlayerTrophy trophies;
  trophies.totalTrophy = total;
  return trophies;
}

// An answer that says one thing.
template <class Response, class Value>
static auto Saying(Value Response::*field, std::type_identity_t<Value> value) {
  // Copies the field and the value, as the lambda outlives this call, and takes whatever arguments
  // a call has. The value's type comes from the field alone, so a literal turns into the
  // std::string that the field holds.
  return [=](const auto&...) {
    Response answer;
    answer.*field = value;
    return answer;
  };
}

// All that it does not say here is answered with nothing.
MockApplicationServer::MockApplicationServer() {
  DebugLog::Log("Creating MockApplicationServer - Online features are disabled");
  standIn = "MockApplicationServer";
  MatchMaking.standIn = "MockMatchMaking";
  Friendship.standIn = "MockFriendship";
  MockStorage::Answer(Storage);
  Statement.standIn = "MockStatement";
  EventServer.standIn = "MockEventServer";
  Authentication.standIn = "MockAuthentication";

  // Listeners go too: whoever wants these events after a reset has to add itself again. The ties
  // made in IApplicationServer's constructor stay.
  ResetServer.answer = [this] {
    MatchMaking.Reset();
    Friendship.Reset();
    Authentication.Reset();
    OnCoinSpent.Clear();
    OnCoinAdsWatched.Clear();
    OnPlayerLoaded.Clear();
  };
  MatchMaking.Find.answer = [this](const MatchRequestPtr& request) { MatchMaking.CurrentRequest = request; };
  MatchMaking.Reset.answer = [this] { MatchMaking.CurrentRequest = nullptr; };
  // The event is raised while the call is being answered, so listeners have to be there
  // beforehand.
  Authentication.Authenticate.answer = [this] { Authentication.OnAuthenticated("mock-player-id"); };

  GetPlayer.Answer([](const GetPlayerRequest&) { return MockPlayer(); });
  GetFakeFoe.Answer([](const FakeFoeRequest& request) { return ToJson(MockFoe(request)); });
  UpdatePlayerAvatar.Answer([](const std::string&, int avatarId) { return avatarId; });
  SpendCoin.Answer([](const SpendCoinRequest&) {
    constexpr int price = 100;
    SpendCoinResponse answer;
    // Reports a sum without touching the purse here: of 250 coins, 150 remain.
    answer.remainCoin = PlayerTrophy::Coin() - price;
    answer.success = true;
    return answer;
  });
  OnWatchedCoinAds.Answer([](const OnWatchedCoinAdsRequest&) {
    OnWatchedCoinAdsResponse answer;
    answer.availableCoinAds = BattleGameConfiguration::Instance().Player->availableCoinAds - 1;
    answer.message = "Success";
    answer.coin = PlayerTrophy::Coin() + GameConfig.Online.COIN_ADS_BONUS;
    return answer;
  });
  CheatCoin.Answer([](const CheatCoinRequest& request) {
    // Here the purse does change. The trophies are answered as they are, because the call is
    // declared to return them.
    Wallet::Earn({Currency::coin, request.coin}, "server");
    return Trophies(BattleGameConfiguration::Instance().Player->TotalTrophy());
  });
  CheatTrophy.Answer([](const std::string&, int total) { return Trophies(total); });

  UnlockWeek.Answer(Saying(&UnlockWeekResponse::maxWeek, 1));
  GetPlayerRank.Answer(Saying(&GetPlayerRankResponse::rank, 1));
  LikeSong.Answer(Saying(&LikeSongResponse::identifier, "mock-song-id"));
  DislikeSong.Answer(Saying(&DislikeSongResponse::identifier, "mock-song-id"));
  ConvertSong.Answer(Saying(&ConvertSongResponse::success, true));
  SetPlayerInfo.Answer(Saying(&GeneralResponse::success, true));
  AddGameResource.Answer(Saying(&AddGameResourceResponse::success, true));
  // The address is left unused and the local path read instead. The path and onFailed are copied
  // into the inner lambda, as the reading may end after this call has returned.
  DownloadPublicFile.answer = [this](auto&, const std::string& path, const auto& onSuccess,
                                     const Then& onFailed) {
    Storage.Read(path, onSuccess, [path, onFailed] {
      DebugLog::LogWarning("MockApplicationServer: File not found locally: " + path);
      onFailed();
    });
  };
}

}  // namespace quorvel
