#include "online/client/scripted_server.h"

#include "core/values/main_storage.h"

namespace quorvel {

static constexpr const char* game = "scripted-game";

static Friend Person(const std::string& id, const std::string& name, int trophies, int relationship) {
  Friend person;
  person.friendId = id;
  person.name = name;
  person.totalTrophy = trophies;
  person.level = 1 + trophies / 40;
  person.favoriteCharacter = "default-bf";
  person.relationship = relationship;
  return person;
}

ScriptedServer::ScriptedServer()
    : people{Person("ann", "Ann", 130, 2), Person("bo", "Bo", 70, 2), Person("cleo", "Cleo", 40, 0),
             Person("dov", "Dov", 210, 1)} {
  HaveFriends();
  HaveBoards();
  HaveFoe();
  HaveLooks();
}

void ScriptedServer::Soon(std::function<void()> happens) {
  constexpr float moment = 0.5f;
  ApplicationServerHost::Instance().After(moment, [this, happens = std::move(happens)] {
    if (ApplicationServerHost::server.get() == this) happens();
  });
}

// ---- friends ----

void ScriptedServer::HaveFriends() {
  auto find = [this](const std::string& id) { return std::ranges::find(people, id, &Friend::friendId); };

  GetAllFriends.Answer([this](const GetAllFriendsRequest&) {
    GetAllFriendsResponse answer;
    answer.friends = people;
    return answer;
  });
  SearchPlayers.Answer([this](const SearchPlayerRequest& request) {
    SearchPlayerResponse answer;
    for (const Friend& person : people) {
      if (person.name.find(request.keyword) == std::string::npos) continue;
      SearchedPlayer& found = answer.players.emplace_back();
      found.playerId = person.friendId;
      found.name = person.name;
      found.level = person.level;
      found.totalTrophy = person.totalTrophy;
    }
    return answer;
  });
  AcceptFriendInvitation.answer = [this, find](const std::string& id, const std::string&) {
    if (auto person = find(id); person != people.end()) person->relationship = 2;
  };
  DeclineFriend.answer = [this, find](const std::string& id, const std::string&) {
    if (auto person = find(id); person != people.end()) people.erase(person);
  };
  Friendship.ListenToInvitation.answer = [this](const std::string&) {
    Soon([this] { Raise("OnFriendInvitations"); });
  };
  Friendship.ListenToFriendConnection.answer = [this](const std::string& id) {
    Soon([this, id] { Friendship.OnFriendConnectionChanged(id, id == "ann"); });
  };
}

// ---- what one has won ----

void ScriptedServer::HaveBoards() {
  GetPlayer.Answer([this](const GetPlayerRequest&) {
    auto player = std::make_shared<Jov::Online::Player>();
    player->playerId = GamePlayer::CachedDeviceId();
    player->name = MainStorage::GetPlayerName();
    player->level = 3;
    player->availableCoinAds = 3;
    player->playerTrophy.totalTrophy = 100;
    OnPlayerLoaded(*player);
    return player;
  });
  GetLeaderBoard.Answer([this] {
    auto best = people;
    std::ranges::sort(best, std::greater(), &Friend::totalTrophy);
    LeaderBoardResponse answer;
    for (const Friend& person : best) {
      TopPlayer& row = answer.topRank.emplace_back();
      row.rank = int(answer.topRank.size());
      row.playerId = person.friendId;
      row.name = person.name;
      row.trophy = person.totalTrophy;
    }
    return answer;
  });
  auto result = [](int change) {
    return [change](const SongTrophy& song) {
      BattleResultResponse answer;
      answer.changedTrophy = change;
      answer.totalTrophy = std::max(0, song.highestTrophy + change);
      answer.level = 3;
      return answer;
    };
  };
  WinSong.Answer(result(10));
  LoseSong.Answer(result(-10));
}

// ---- a foe, who sings as well as the player does ----

static OnFoundFoeResponse FoeFor(const IMatchRequest& request) {
  OnFoundFoeResponse foe;
  foe.userId = "ann";
  foe.name = "Ann";
  foe.level = 4;
  foe.totalTrophy = 130;
  foe.favoriteCharacter = "default-op";
  foe.week = request.Week();
  foe.difficulty = request.Difficulty();
  foe.difficultyIndex = int(foe.difficulty);
  foe.character = CharacterSide::Opponent;
  if (auto* custom = dynamic_cast<const CustomMatchFindingRequest*>(&request)) {
    foe.songIndex = custom->songIndex;
    foe.character = OtherSide(CharacterSide(custom->character));
  }
  return foe;
}

void ScriptedServer::HaveFoe() {
  IMatchMaking& match = MatchMaking;
  auto start = [this, &match](const auto&...) { Soon([&match] { match.OnStartingGame(); }); };

  match.Find.answer = [this, &match, start](const MatchRequestPtr& request) {
    match.CurrentRequest = request;
    Soon([&match, start] {
      if (!match.CurrentRequest) return;  // who looked for a foe has gone
      match.OnFoundFoe(game, FoeFor(*match.CurrentRequest));
      start();
    });
  };
  match.StopLiveFinding.answer = [&match] { match.CurrentRequest = nullptr; };
  match.InviteOtherPlayer.answer = start;
  match.AcceptInvitation.answer = start;
  match.ListenToInvitation.answer = [this](const std::string&) {
    Soon([this] { Raise("OnMatchInvitations"); });
  };

  match.SendReadyToStartGame.answer = [this, &match](const auto&...) {
    Soon([&match] { match.OnFoeReadyToStartGame(); });
  };
  match.UpdateScore.answer = [this, &match](const auto&, const auto&, const auto& score) {
    Soon([&match, score] { match.OnFoeScoreUpdated(score); });
  };
  match.SendEmoji.answer = [this, &match](const std::string& emoji, const auto&...) {
    Soon([&match, emoji] { match.OnFoeEmoji(emoji); });
  };
  match.FinishGame.answer = [this, &match](const auto&...) { Soon([&match] { match.OnGameFinished(); }); };
}

// ---- a singer whom nobody else has ----

void ScriptedServer::HaveLooks() {
  GetGameResource.answer = [this](const GetGameResourceRequest& request, const auto& onSuccess, const Then&) {
    GetGameResourceResponse answer;
    if (request.resourceType == NameOf(GameResourceType::character))
      answer.resources = {GameResources::CreateCharacter("scripted-singer", "Miri", true)};
    Soon([=] { onSuccess(answer); });
  };
  GetCloudCharacterById.Answer([](const std::vector<std::string>& ids) {
    GetCloudCharacterResourceResponse answer;
    for (auto& wanted : ids) {
      SongCharacter& singer = answer.characters.emplace_back();
      singer.characterId = wanted;
      singer.name = "Miri";
      singer.assetId = "miri";
      singer.avatarUrl = "characters/miri/icon.neutral";
    }
    return answer;
  });
}

// ---- whatever else may happen ----

static std::vector<MatchInvitationNotification> MatchInvitations() {
  MatchInvitationNotification invitation;
  invitation.identifier = "scripted-invitation";
  invitation.invitorId = "bo";
  invitation.invitorName = "Bo";
  invitation.gameId = game;
  invitation.week = 1;
  invitation.clientVersion = ClientVersion();
  return {invitation};
}

static std::vector<FriendInvitationNotification> FriendInvitations() {
  FriendInvitationNotification invitation;
  invitation.identifier = "scripted-friend";
  invitation.invitorId = "cleo";
  invitation.invitorName = "Cleo";
  return {invitation};
}

struct ScriptedEvent {
  const char* name;
  void (*raise)(IApplicationServer& server);
};

static const ScriptedEvent events[] = {
    {"OnFoundFoe", [](auto& server) { server.MatchMaking.OnFoundFoe(game, FoeFor(MatchFindingRequest())); }},
    {"OnStartingGame", [](auto& server) { server.MatchMaking.OnStartingGame(); }},
    {"OnFoeReadyToStartGame", [](auto& server) { server.MatchMaking.OnFoeReadyToStartGame(); }},
    {"OnFoeScoreUpdated", [](auto& server) { server.MatchMaking.OnFoeScoreUpdated({}); }},
    {"OnFoeEmoji", [](auto& server) { server.MatchMaking.OnFoeEmoji("happy"); }},
    {"OnFoePauseGame", [](auto& server) { server.MatchMaking.OnFoePauseGame(); }},
    {"OnFoeResumeGame", [](auto& server) { server.MatchMaking.OnFoeResumeGame(); }},
    {"OnFoeQuitGame", [](auto& server) { server.MatchMaking.OnFoeQuitGame(); }},
    {"OnGameFinished", [](auto& server) { server.MatchMaking.OnGameFinished(); }},
    {"OnMatchInvitations", [](auto& server) { server.MatchMaking.OnMatchInvitations(MatchInvitations()); }},
    {"OnMatchInvitationDeclined", [](auto& server) { server.MatchMaking.OnMatchInvitationDeclined({}); }},
    {"OnFriendInvitations", [](auto& server) { server.Friendship.OnFriendInvitations(FriendInvitations()); }},
    {"OnFriendConnectionChanged",
     [](auto& server) { server.Friendship.OnFriendConnectionChanged("bo", true); }},
    {"OnAuthenticated", [](auto& server) { server.Authentication.OnAuthenticated("mock-player-id"); }},
    {"OnAuthenticationFailed", [](auto& server) { server.Authentication.OnAuthenticationFailed(); }},
    {"OnCoinSpent", [](auto& server) { server.SpendCoin({}); }},
    {"OnCoinAdsWatched", [](auto& server) { server.OnWatchedCoinAds({}); }},
    {"OnPlayerLoaded", [](auto& server) { server.GetPlayer({}); }},
};

void ScriptedServer::Raise(const std::string& event) {
  auto found = std::ranges::find(events, event, &ScriptedEvent::name);
  if (found == std::end(events)) throw std::invalid_argument("no server tells of " + event);
  found->raise(*this);
}

}  // namespace quorvel
