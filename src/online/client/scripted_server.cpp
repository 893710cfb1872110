/*
 * Plays the part of the online servers inside the game, with made-up friends, boards, a foe,
 * invitations and singers. The constructor gives the requests functions that answer them; events
 * that a real server would send later go through Soon, which waits and drops them if another
 * server has taken over. Trophies and won prizes are stored on the device, while invitations and
 * watched friends live in members. Raise lets a script set off an event by name, through a table
 * that leads to the same event functions.
 */
#include "online/client/scripted_server.h"

#include "core/time/time_helper.h"
#include "core/values/main_storage.h"
#include "online/client/neighbours.h"
#include "online/client/shared_songs.h"

namespace quorvel {

static constexpr const char* game = "scripted-game";

// It forgets every opinion at once.
static SongCounts CountsOf(const SongOpinion& said) {
  SongCounts counts;
  SongCount& count = counts.songs.emplace_back();
  count.songId = said.songId;
  count.like = said.like;
  count.dislike = said.dislike;
  return counts;
}

// Many of the functions installed here hold the address of this object, so they work only as long
// as it stays where it is.
ScriptedServer::ScriptedServer() {
  HaveFriends();
  HaveBoards();
  HaveFoe();
  HaveInvitations();
  HaveLooks();
  ShareSongs(*this, [](const SongOpinion& said, auto& onSuccess, auto&) { onSuccess(CountsOf(said)); });
  ShareSongsInAnEvent(EventServer, Prize());
}

void ScriptedServer::Soon(std::function<void()> happens, float seconds) {
  ApplicationServerHost::Instance().After(seconds, [this, happens = std::move(happens)] {
    // The address is compared before anything is called: what was planned by a server that is no
    // longer the current one is dropped without touching it.
    if (ApplicationServerHost::server.get() == this) happens();
  });
}

// ---- friends ----

void ScriptedServer::HaveFriends() {
  // The time is read with each request, not once at the start, so the answer can change as time
  // goes on.
  GetAllFriends.Answer([this](const GetAllFriendsRequest&) { return book.Friends(Time().now); });
  SearchPlayers.Answer(FriendBook::Search);
  AcceptFriendInvitation.answer = [this](const std::string& id, const std::string&) { book.Accept(id); };
  DeclineFriend.answer = [this](const std::string& one, const std::string& other) {
    book.Remove(one);  // whoever asked the other comes first
    book.Remove(other);
  };
  Friendship.InviteFriend.answer = [this](const auto&, const auto&, const std::string& id) {
    book.Ask(id, Time().now);
  };
  Friendship.ListenToFriendConnection.answer = [this](const std::string& id) {
    // Only the first listener to an id starts the repeated telling. A second one gets a single
    // message, or two chains would run for the same friend.
    const bool isNew = watched_.insert(id).second;
    Soon([this, id, isNew] { TellWhetherOnline(id, isNew); });
  };
  // Ends the repeated telling as well: each turn looks for its id here first.
  Friendship.Reset.answer = [this] { watched_.clear(); };
}

void ScriptedServer::TellWhetherOnline(const std::string& id, bool goesOn) {
  constexpr float moment = 5;
  if (!watched_.contains(id)) return;
  Friendship.OnFriendConnectionChanged(id, FriendBook::IsOnline(id, Time().now));
  // Each turn plans the next one, five seconds later, for as long as the id is watched.
  if (goesOn) Soon([this, id] { TellWhetherOnline(id, true); }, moment);
}

// ---- what one has won. It stays on the device, as a server would remember it ----

static int Trophies() { return Kept<int>("ScriptedTrophies", 100); }
// The total never falls below zero, so a loss of 10 with 4 trophies leaves 0.
static void SetTrophies(int total) { Keep("ScriptedTrophies", std::max(0, total)); }
// Whole steps of 40: 100 trophies are level 3, and 120 are the first of level 4.
static int LevelWith(int trophies) { return 1 + trophies / 40; }

void ScriptedServer::HaveBoards() {
  // The record is built for each request, so trophies won since the last one are in it.
  GetPlayer.Answer([](const GetPlayerRequest&) {
    auto player = std::make_shared<Jov::Online::Player>();
    player->playerId = GamePlayer::CachedDeviceId();
    player->name = MainStorage::GetPlayerName();
    player->availableCoinAds = 3;
    player->playerTrophy.totalTrophy = Trophies();
    player->level = LevelWith(Trophies());
    return player;
  });
  GetPlayerRank.Answer([this](const GetPlayerRankRequest&) {
    // Only those with more trophies stand before the player: two of them make rank 3, and people
    // with equally many do not count.
    auto isBetter = [](const Friend& person) { return person.totalTrophy > Trophies(); };
    GetPlayerRankResponse answer;
    answer.rank = 1 + int(std::ranges::count_if(book.people, isBetter));
    return answer;
  });
  GetLeaderBoard.Answer([this] {
    std::vector<Friend> best(book.people.begin(), book.people.end());
    // Added last, and the sort below is stable, so the player stands behind others with equally
    // many trophies.
    Friend& player = best.emplace_back();
    player.friendId = GamePlayer::CachedDeviceId();
    player.name = MainStorage::GetPlayerName();
    player.totalTrophy = Trophies();
    std::ranges::stable_sort(best, std::greater(), &Friend::totalTrophy);
    // The smaller number matters: resizing to 100 directly would fill a shorter list with empty
    // friends.
    best.resize(std::min(best.size(), std::size_t(100)));
    LeaderBoardResponse answer;
    for (const Friend& person : best) {
      TopPlayer& row = answer.topRank.emplace_back();
      // Taken after the row was added, so ranks begin at 1.
      row.rank = int(answer.topRank.size());
      row.playerId = person.friendId;
      row.name = person.name;
      row.trophy = person.totalTrophy;
    }
    return answer;
  });
  // Makes a function for winning or losing that differs only in the number it was given; the song
  // itself has no influence.
  auto result = [](int change) {
    return [change](const SongTrophy&) {
      const int before = Trophies();
      SetTrophies(before + change);
      BattleResultResponse answer;
      answer.totalTrophy = Trophies();
      // The difference that was really stored, not the one intended: losing 10 with 4 trophies
      // reports -4.
      answer.changedTrophy = Trophies() - before;
      answer.level = LevelWith(Trophies());
      return answer;
    };
  };
  WinSong.Answer(result(10));
  LoseSong.Answer(result(-10));
  CheatTrophy.Answer([](const std::string&, int total) {
    SetTrophies(total);
    PlayerTrophy trophies;
    // Read back from the store, so a negative total is reported as the 0 it became.
    trophies.totalTrophy = Trophies();
    return trophies;
  });
  GetFakeFoe.Answer([](const FakeFoeRequest& request) { return ToJson(NeighbourOf(request)); });
}

// ---- a foe, who has sung before what she sings now ----

static OnFoundFoeResponse FoeFor(const IMatchRequest& request) {
  OnFoundFoeResponse foe;
  foe.userId = "ann";
  foe.name = "Ann";
  // Agrees with LevelWith for the trophies below: 1 + 130 / 40 = 4.
  foe.level = 4;
  foe.totalTrophy = 130;
  foe.avatarId = 2;
  foe.favoriteCharacter = "skipper";
  foe.week = request.Week();
  foe.difficulty = request.Difficulty();
  foe.difficultyIndex = int(foe.difficulty);
  foe.character = CharacterSide::Opponent;
  if (foe.week == 0) foe.songIndex = 1;  // of the whole catalogue, which begins with a lesson
  // The cast gives null for any other kind of request. A custom match names its song itself, and
  // the foe takes the side that the player has not chosen.
  if (auto* custom = dynamic_cast<const CustomMatchFindingRequest*>(&request)) {
    foe.songIndex = custom->songIndex;
    foe.character = OtherSide(CharacterSide(custom->character));
  }
  return foe;
}

// As far as the player is. Each of them may be better.
static UpdatingFoeScoreResponse SungBeside(const UpdatingPlayerScoreRequest& player,
                                           std::span<const RecordingNote> song) {
  UpdatingFoeScoreResponse score;
  // The notes that the player has passed, hit or missed, are how far the foe has come. A negative
  // sum counts as none.
  const auto notes = std::size_t(std::max(0, player.totalHit + player.totalMiss));
  int quarters = 0;
  // Bounded by the length of the recording, since a span must not be asked for more than it has.
  for (const RecordingNote& note : song.first(std::min(notes, song.size()))) {
    // A recorded note with points is a hit, and it is perfect if its box state is 0 as well.
    const bool isHit = note.point > 0, isPerfect = isHit && note.BoxState() == 0;
    ++(isHit ? score.totalHit : score.totalMiss);
    score.totalPerfect += isPerfect;
    score.totalRewardScore += note.rewardScore;
    // A perfect note counts four quarters, another hit three, a miss none.
    quarters += isPerfect ? 4 : isHit ? 3 : 0;
  }
  // In hundredths of a percent: two perfect notes, one other hit and one miss are 11 quarters, and
  // 11 * 2500 / 4 = 6875, which is 68.75 percent. Before the first note it is the full 10000.
  score.accuracy = notes == 0 ? 10000 : quarters * 2500 / (score.totalHit + score.totalMiss);
  return score;
}

void ScriptedServer::HaveFoe() {
  // Names a member of this server, so functions that capture it can still use it after this method
  // has returned.
  IMatchMaking& match = MatchMaking;
  // Takes any arguments and ignores them, so one function can answer requests of different shapes.
  auto start = [this, &match](const auto&...) { Soon([&match] { match.OnStartingGame(); }); };

  match.Find.answer = [this, &match, start](const MatchRequestPtr& request) {
    // Kept for the time of the wait: StopLiveFinding sets it to null, and the search then ends
    // without a foe.
    match.CurrentRequest = request;
    Soon([&match, start] {
      if (!match.CurrentRequest) return;  // who looked for a foe has gone
      match.OnFoundFoe(game, FoeFor(*match.CurrentRequest));
      // Waits once more through Soon, so the start is told after the foe.
      start();
    });
  };
  match.StopLiveFinding.answer = [&match] { match.CurrentRequest = nullptr; };
  match.InviteOtherPlayer.answer = start;
  match.AcceptInvitation.answer = [this, start](const std::string& id, const auto&...) {
    // An accepted invitation leaves the list, so the next message about invitations no longer
    // holds it.
    std::erase_if(matchInvitations, [&](auto& invitation) { return invitation.gameId == id; });
    start();
  };

  match.SendReadyToStartGame.answer = [this, &match](const auto&...) {
    Soon([&match] { match.OnFoeReadyToStartGame(); });
  };
  FakeFoeRequest asAnn;
  asAnn.totalTrophy = 130;
  // The recording is made once, here, and stays in the function: the foe's score follows the same
  // notes in each match, whatever song is played. It is worked out for the player's state at the
  // request, and told a moment later.
  match.UpdateScore.answer = [this, &match, song = NeighbourOf(asAnn).recordingNotes](
                                 const auto&, const auto&, const auto& player) {
    Soon([&match, score = SungBeside(player, song)] { match.OnFoeScoreUpdated(score); });
  };
  match.SendEmoji.answer = [this, &match](const std::string& emoji, const auto&...) {
    Soon([&match, emoji] { match.OnFoeEmoji(emoji); });
  };
  match.FinishGame.Answer([this, &match](const auto&...) {
    // The end is told as an event of its own, separately from the answer to this request.
    Soon([&match] { match.OnGameFinished(); });
    return Arrived();
  });
}

// ---- whoever invites the player ----

static MatchInvitationNotification FromBo() {
  MatchInvitationNotification invitation;
  invitation.identifier = "scripted-invitation";
  invitation.invitorId = "bo";
  invitation.invitorName = "Bo";
  invitation.avatarId = 5;
  invitation.level = 2;
  invitation.totalTrophy = 70;
  invitation.favoriteCharacter = "volta";
  // The same id as in the match with the foe; AcceptInvitation finds the invitation by it.
  invitation.gameId = game;
  invitation.week = 1;
  invitation.created = TimeHelper::GetNow().Text("yyyy-MM-dd HH:mm:ss");
  invitation.clientVersion = ClientVersion();
  return invitation;
}

static FriendInvitationNotification FromCleo() {
  FriendInvitationNotification invitation;
  invitation.identifier = "scripted-friend";
  invitation.invitorId = "cleo";
  invitation.invitorName = "Cleo";
  return invitation;
}

// Each of them asks once. What the player has answered does not come again.
void ScriptedServer::HaveInvitations() {
  // The flag lives in the function itself, which is why it is mutable. Only the first listener
  // brings the invitation in; later ones are told what is left of the list.
  MatchMaking.ListenToInvitation.answer = [this, isFirst = true](const std::string&) mutable {
    if (std::exchange(isFirst, false)) matchInvitations = {FromBo()};
    // The list is read when the message goes out, so an invitation removed in between is no longer
    // in it.
    Soon([this] { MatchMaking.OnMatchInvitations(matchInvitations); });
  };
  MatchMaking.RemoveInvitation.answer = [this](const std::string& invitor, const std::string&) {
    // Takes out whatever this person has sent, and the listeners hear of the shorter list, even if
    // it is empty.
    std::erase_if(matchInvitations, [&](auto& invitation) { return invitation.invitorId == invitor; });
    Soon([this] { MatchMaking.OnMatchInvitations(matchInvitations); });
  };
  // Works like the invitations to a match above, with a flag and a list of its own.
  Friendship.ListenToInvitation.answer = [this, isFirst = true](const std::string&) mutable {
    if (std::exchange(isFirst, false)) friendInvitations = {FromCleo()};
    Soon([this] { Friendship.OnFriendInvitations(friendInvitations); });
  };
  Friendship.DeleteFriendInvitation.answer = [this](const std::string&, const std::string& invitor) {
    std::erase_if(friendInvitations, [&](auto& request) { return request.invitorId == invitor; });
    Soon([this] { Friendship.OnFriendInvitations(friendInvitations); });
  };
}

// ---- singers whom nobody else has ----

struct Guest {
  GameResourceType type;
  // Where the last one is set, it names a folder of characters in the game, and no bundle address
  // is given.
  const char *id, *name, *ours = "";  // one that looks like ours; the others exist as bundles only
  bool isPrize = false;               // of an event
};
// The prize must stay the last entry, because Prize takes that one.
static constexpr Guest guests[] = {{GameResourceType::character, "scripted-singer", "Miri", "miri"},
                                   {GameResourceType::character, "guest", "Dawdle"},
                                   {GameResourceType::girlFriend, "flit", "Flit"},
                                   {GameResourceType::opponent, "gale", "Gale"},
                                   {GameResourceType::character, "rime", "Rime", "", true}};

// AddGameResource writes under this key and GetGameResource reads it, so a prize that was won is
// still there after a restart.
static std::string PrizeKey(const std::string& guest) { return "ScriptedPrize-" + guest; }

static SongCharacter CharacterOf(const Guest& guest) {
  const std::string ours = guest.ours, host = HostOfSharedFiles();
  SongCharacter singer;
  singer.characterId = guest.id;
  singer.name = guest.name;
  singer.assetId = ours;
  // A singer who looks like ours gets an icon of the game, such as "characters/miri/icon.neutral".
  // For the others the picture and the bundle are on the host, for "flit" under
  // "/pictures/flit.png" and "/singers/flit".
  singer.avatarUrl =
      ours.empty() ? host + "/pictures/" + guest.id + ".png" : "characters/" + ours + "/icon.neutral";
  if (ours.empty()) singer.assetBundleUrl = host + "/singers/" + guest.id;
  return singer;
}

SongCharacter ScriptedServer::Prize() { return CharacterOf(guests[std::size(guests) - 1]); }

void ScriptedServer::HaveLooks() {
  GetGameResource.answer = [this](const GetGameResourceRequest& request, const auto& onSuccess, const Then&) {
    GetGameResourceResponse answer;
    for (const Guest& guest : guests) {
      // A prize is listed only once it was added; the other guests belong to the player from the
      // start.
      const bool isPlayers = !guest.isPrize || Kept<int>(PrizeKey(guest.id)) > 0;
      if (request.resourceType != NameOf(guest.type) || !isPlayers) continue;
      answer.resources.push_back(GameResources::CreateCharacter(guest.id, guest.name, true));
      answer.resources.back().type = request.resourceType;
    }
    // Copies the answer and the function to call, as both are needed after this request has
    // returned. The delay lets callers meet a server that does not answer at once.
    Soon([=] { onSuccess(answer); });
  };
  GetCloudCharacterById.Answer([](const std::vector<std::string>& ids) {
    GetCloudCharacterResourceResponse answer;
    // The answer follows the order of the guests, not that of the ids, and an id that fits no
    // guest is left out.
    for (const Guest& guest : guests)
      if (std::ranges::find(ids, guest.id) != ids.end()) answer.characters.push_back(CharacterOf(guest));
    return answer;
  });
  AddGameResource.Answer([](const AddGameResourceRequest& request) {
    // The request holds one of several kinds; visiting it gets the id from whichever it is. Adding
    // the same one again changes nothing.
    Keep(PrizeKey(std::visit([](auto& each) { return each.Added().id; }, request)), 1);
    AddGameResourceResponse answer;
    answer.success = true;
    return answer;
  });
}

// ---- whatever else may happen ----

using Mapper = DictionaryObjectMapper;

// One more asks, or all take it back.
template <class T>
static const std::vector<T>& WithOneMore(std::vector<T>& all, const Dictionary& values, T example) {
  // The word "none" empties the list, and the listeners are then told of an empty one.
  if (values["value"].Text() == "none") return all = {};
  // The values of the script are filled into the example, which supplies a complete record to
  // begin with.
  const T told = Mapper::FillFromDictionary(values, std::move(example));
  // An invitation with the same identifier is replaced, so raising an event twice does not double
  // it.
  std::erase_if(all, [&](auto& each) { return each.identifier == told.identifier; });
  all.push_back(told);
  return all;
}

static FriendConnection BoIsHere() {
  FriendConnection bo;
  bo.friendId = "bo";
  bo.isOnline = true;
  return bo;
}

// Those of a match tell nothing, or one record.
template <auto event>
static void Raise(ScriptedServer& server, const Dictionary&) {
  (server.MatchMaking.*event)();
}
// The event is a template argument, so each use becomes a plain function that fits into the table
// below. The record starts with its default values and is then filled from the script.
template <auto event, class Told>
static void Raise(ScriptedServer& server, const Dictionary& values) {
  (server.MatchMaking.*event)(Mapper::FillFromDictionary(values, Told()));
}

struct ScriptedEvent {
  const char* name;
  // A plain function pointer, so lambdas in the table must not capture anything; what they need
  // comes as arguments.
  void (*raise)(ScriptedServer& server, const Dictionary& values);
};

static const ScriptedEvent events[] = {
    {"OnFoundFoe",
     [](auto& server, auto& values) {
       // The foe starts out as the one for a default search, and the script's values are filled in
       // over that.
       server.MatchMaking.OnFoundFoe(game, Mapper::FillFromDictionary(values, FoeFor(MatchFindingRequest())));
     }},
    {"OnStartingGame", Raise<&IMatchMaking::OnStartingGame>},
    {"OnFoeReadyToStartGame", Raise<&IMatchMaking::OnFoeReadyToStartGame>},
    {"OnFoeScoreUpdated", Raise<&IMatchMaking::OnFoeScoreUpdated, UpdatingFoeScoreResponse>},
    {"OnFoeEmoji",
     [](auto& server, auto& values) {
       server.MatchMaking.OnFoeEmoji(
           Mapper::FillFromDictionary(values, ValueHolder<std::string>("happy")).value);
     }},
    {"OnFoePauseGame", Raise<&IMatchMaking::OnFoePauseGame>},
    {"OnFoeResumeGame", Raise<&IMatchMaking::OnFoeResumeGame>},
    {"OnFoeQuitGame", Raise<&IMatchMaking::OnFoeQuitGame>},
    {"OnGameFinished", Raise<&IMatchMaking::OnGameFinished>},
    {"OnMatchInvitations",
     [](auto& server, auto& values) {
       // Goes through the stored list, so that accepting or removing the invitation later finds it
       // there.
       server.MatchMaking.OnMatchInvitations(WithOneMore(server.matchInvitations, values, FromBo()));
     }},
    {"OnMatchInvitationDeclined", Raise<&IMatchMaking::OnMatchInvitationDeclined, InvitationMatchRequest>},
    {"OnFriendInvitations",
     [](auto& server, auto& values) {
       server.Friendship.OnFriendInvitations(WithOneMore(server.friendInvitations, values, FromCleo()));
     }},
    {"OnFriendConnectionChanged",
     [](auto& server, auto& values) {
       const auto told = Mapper::FillFromDictionary(values, BoIsHere());
       // Tells the listeners only. The friend book is not changed, so a friend who is being
       // watched is reported from the book again at the next turn.
       server.Friendship.OnFriendConnectionChanged(told.friendId, told.isOnline);
     }},
    {"OnAuthenticated", [](auto& server, auto&) { server.Authentication.OnAuthenticated("mock-player-id"); }},
    {"OnAuthenticationFailed", [](auto& server, auto&) { server.Authentication.OnAuthenticationFailed(); }},
    {"OnCoinSpent", [](auto& server, auto&) { server.SpendCoin({}); }},
    {"OnCoinAdsWatched", [](auto& server, auto&) { server.OnWatchedCoinAds({}); }},
    {"OnPlayerLoaded", [](auto& server, auto&) { server.GetPlayer({}); }},
};

void ScriptedServer::Raise(const DictionaryRecord& event) {
  auto found = std::ranges::find(events, event.name, &ScriptedEvent::name);
  // An unknown name is an error and not ignored, so a misspelled event in a script is noticed at
  // once.
  if (found == std::end(events)) throw std::invalid_argument("no server tells of " + event.name);
  found->raise(*this, event.values);
}

}  // namespace quorvel
