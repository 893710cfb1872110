/*
 * Answers what games ask about trophies, looks, weeks, songs and friends, and keeps it in files
 * below the folder. Battles::Answer finds the name in the table of functions, takes the lock and
 * calls Serve, which makes a typed request of the dictionary, checks who asks and returns JSON.
 * What alters a player goes through Change, which reads her whole file and stores it again;
 * friendships and shared songs are handled likewise. None of the helpers locks: the public methods
 * take oneByOne_ once, so nothing below them may call them again.
 */
#include "battles.h"

#include <algorithm>
#include <random>

#include "core/servers/cloud_function_names.h"
#include "core/texts/text_utils.h"
#include "memory.h"
#include "online/client/neighbours.h"

namespace backend {

using namespace quorvel;

namespace {

// ---- what is remembered of a player ----

struct CountedBattle : Record {
  std::string roomId;
  int change = 0;  // of the trophies
  FIELDS(CountedBattle, Record, roomId, change)
};

// One file per player, below "battles". avatarId and avatarIdText are independent:
// UpdatePlayerAvatar sets the number, SetPlayerInfo the text.
struct Player : Record {
  std::string playerId;
  int totalTrophy = 0;
  std::string name = "Anonymous";
  int avatarId = 0;
  std::string avatarIdText, frameId = "default";
  int maxWeek = 0;      // that was paid
  std::string lastDay;  // on which there were coins for ads, and how often
  int coinAds = 0;
  std::vector<GameResources> resources;
  std::vector<CountedBattle> battles;  // the latest ones
  // A like or dislike is kept as 0 or 1, by which Count knows whether it has been added to the
  // song.
  std::vector<SongCount> opinions;     // of songs that players share

  FIELDS(Player, Record, playerId, totalTrophy, name, avatarId, avatarIdText, frameId, maxWeek, lastDay,
         coinAds, resources, battles, opinions)
};

// A failed write becomes an exception, so no function goes on to report success for what was not
// kept.
void Store(const std::filesystem::path& file, const auto& record) {
  if (!backend::Keep(file, record)) throw std::runtime_error("there is no room");
}

// The id is set after reading, so it is the caller's, whatever the file says.
Player Find(const Battles& at, const std::string& id) {
  auto player = Remember<Player>(FileOf(at.folder / "battles", id));
  player.playerId = id;
  return player;
}

// Only Change writes these files, so somebody for whom nothing was ever stored is unknown,
// although Find returns a Player for them.
bool IsKnown(const Battles& at, const std::string& id) {
  return std::filesystem::exists(FileOf(at.folder / "battles", id));
}

// The player as she is from then on.
Player Change(const Battles& at, const std::string& id, const auto& change) {
  // When change throws, Store is not reached and the file stays as it was. The caller must hold
  // oneByOne_, or what another request stores between reading and writing would be lost.
  Player player = Find(at, id);
  change(player);
  Store(FileOf(at.folder / "battles", id), player);
  return player;
}

GeneralResponse Done() {
  GeneralResponse done;
  done.success = true;
  return done;
}

// ---- who somebody is ----

int LevelWith(int trophies) { return 1 + trophies / 40; }

int CoinAdsLeft(const Battles& at, const Player& player) {
  constexpr int eachDay = 3;
  // A count from another day is ignored, so nothing has to be reset at midnight. OnWatchedCoinAds
  // counts on past the limit, hence the max: after 4 ads, 3 - 4 = -1 becomes 0.
  return player.lastDay == at.clock.Now().Text("yyyy-MM-dd") ? std::max(0, eachDay - player.coinAds)
                                                             : eachDay;
}

Jov::Online::Player GetPlayer(const Battles& at, const GetPlayerRequest& asked) {
  const Player known = Find(at, asked.playerId);
  Jov::Online::Player player;
  player.playerId = player.playerTrophy.playerId = known.playerId;
  player.name = known.name;
  player.avatarId = known.avatarId;
  player.avatarIdText = known.avatarIdText;
  player.availableCoinAds = CoinAdsLeft(at, known);
  player.playerTrophy.totalTrophy = known.totalTrophy;
  player.playerTrophy.maxWeek = known.maxWeek;
  // 79 trophies give 1 + 79 / 40 = 2, and 80 give level 3.
  player.level = LevelWith(known.totalTrophy);
  return player;
}

UpdatePlayerNameResponse UpdatePlayerName(const Battles& at, const OnlineUpdatePlayerNameRequest& asked) {
  constexpr std::size_t longest = 100;  // games allow fewer letters
  // size() counts bytes, so fewer letters fit when some take several bytes, as they do in UTF-8.
  if (asked.name.size() > longest) throw std::runtime_error("nobody has so long a name");
  UpdatePlayerNameResponse answer;
  answer.name = Change(at, asked.playerId, [&](Player& player) { player.name = asked.name; }).name;
  return answer;
}

ValueHolder<int> UpdatePlayerAvatar(const Battles& at, const UpdatePlayerAvatarRequest& asked) {
  return ValueHolder(
      Change(at, asked.playerId, [&](Player& player) { player.avatarId = asked.avatarId; }).avatarId);
}

struct Look : Record {  // what games say of it that matters here
  std::string playerId;
  GamePlayer info;
  FIELDS(Look, Record, playerId, info)
};

GeneralResponse SetPlayerInfo(const Battles& at, const Look& asked) {
  constexpr std::size_t longest = 200;  // everybody who looks at a board receives it
  // Both texts are measured before Change, so a refused look leaves the file untouched.
  if (std::max(asked.info.avatarId.size(), asked.info.frameId.size()) > longest)
    throw std::runtime_error("there is no such look");
  Change(at, asked.playerId, [&](Player& player) {
    player.avatarIdText = asked.info.avatarId;
    player.frameId = asked.info.frameId;
  });
  return Done();
}

GameVersionResponse CheckGameVersion(const Battles&, const GameVersionRequest& asked) {
  GameVersionResponse answer;
  // Only equality counts: a newer game is pointed to the store just like an older one. For the
  // same version the answer keeps its initial values.
  if (asked.version == Application::version) return answer;
  answer.updateOption = "flexible";
  answer.appStoreUrl = GameConfig.GAME_URL();
  return answer;
}

OnWatchedCoinAdsResponse OnWatchedCoinAds(const Battles& at, const OnWatchedCoinAdsRequest& asked) {
  const Player player = Change(at, asked.playerId, [&](Player& player) {
    const std::string today = at.clock.Now().Text("yyyy-MM-dd");
    // exchange stores today and returns the day that stood there, so the first ad of a day starts
    // the count anew. With 2 from yesterday it goes to 0, then 1, and CoinAdsLeft gives 3 - 1 = 2.
    if (std::exchange(player.lastDay, today) != today) player.coinAds = 0;
    ++player.coinAds;
  });
  OnWatchedCoinAdsResponse answer;
  answer.availableCoinAds = CoinAdsLeft(at, player);
  answer.message = "Success";
  return answer;
}

// ---- what was won ----

constexpr int mostTrophies = 1'000'000'000;

// A game that has heard no answer tells of the battle again.
template <int change>
BattleResultResponse Settle(const Battles& at, const SongTrophyFireBaseRequest& song) {
  // The change is a template argument, so that winning and losing are two plain functions that fit
  // the table. A room that is still remembered gets its recorded change again, and the total
  // stays.
  constexpr std::size_t remembered = 100;
  BattleResultResponse answer;
  Change(at, song.playerId, [&](Player& player) {
    const auto known = std::ranges::find(player.battles, song.roomId, &CountedBattle::roomId);
    // An empty roomId cannot tell one battle from another, so it is never taken for a known one.
    if (known != player.battles.end() && !song.roomId.empty()) {
      // This is the change from back then, while totalTrophy below is the present one, which later
      // battles may have moved.
      answer.changedTrophy = known->change;
    } else {
      // Capping first keeps before + change within an int, even if the file holds a larger number.
      const int before = std::min(player.totalTrophy, mostTrophies);
      player.totalTrophy = std::clamp(before + change, 0, mostTrophies);
      // What really changed, not what was at stake: whoever has 4 trophies and loses 10 ends at 0,
      // so -4 is answered and remembered.
      answer.changedTrophy = player.totalTrophy - before;
      // New battles are appended, so the oldest is in front. A room is forgotten once 100 later
      // battles have been settled.
      if (player.battles.size() >= remembered) player.battles.erase(player.battles.begin());
      CountedBattle& counted = player.battles.emplace_back();
      counted.roomId = song.roomId;
      counted.change = answer.changedTrophy;
    }
    answer.totalTrophy = player.totalTrophy;
  });
  answer.level = LevelWith(answer.totalTrophy);
  return answer;
}

GeneralResponse SaveSong(const Battles& at, const SongTrophyFireBaseRequest& song) {
  // Each player has a folder and each song a file in it, so a song that is saved again goes to the
  // same place.
  Store(FileOf(FileOf(at.folder / "songs", song.playerId), song.songId), song);
  return Done();
}

PlayerTrophy CheatTrophy(const Battles& at, const CheatTrophyReqeuest& asked) {
  const Player player = Change(at, asked.playerId, [&](Player& player) {
    // Sets the total outright, whatever it was, and leaves the remembered battles alone; a
    // negative number becomes 0.
    player.totalTrophy = std::clamp(asked.trophy, 0, mostTrophies);
  });
  PlayerTrophy trophies;
  trophies.playerId = player.playerId;
  trophies.totalTrophy = player.totalTrophy;
  trophies.maxWeek = player.maxWeek;
  return trophies;
}

UnlockWeekResponse CheatMaxWeek(const Battles& at, const UnlockWeekRequest& asked) {
  UnlockWeekResponse answer;
  answer.maxWeek = Change(at, asked.playerId, [&](Player& player) {
                     // The week only rises: with 5 stored, 3 changes nothing and 7 is taken.
                     player.maxWeek = std::max(player.maxWeek, asked.maxWeek);
                   }).maxWeek;
  return answer;
}

// The same for everybody.
GetWeekDetailResponse GetWeekDetail(const Battles&, const BaseRequest&) {
  // The configuration holds the weeks as JSON text. If that gives no value, the answer is a
  // default one instead of an exception.
  return FromJson<GetWeekDetailResponse>(GameConfig.Online.WEEK_CONFIGURATION)
      .value_or(GetWeekDetailResponse());
}
UnlockWeekCollection GetAllUnlockWeeks(const Battles& at, const BaseRequest& asked) {
  UnlockWeekCollection all;
  all.unlockWeeks = GetWeekDetail(at, asked).weeks;
  return all;
}

FakeFoe GetRandomFoe(const Battles&, const FakeFoeRequest& asked) {
  // One generator serves all calls. Answer holds the lock meanwhile, so two requests do not draw
  // from it at once.
  static Random dice(std::random_device{}());  // the game's own belongs to its thread
  return NeighbourOf(asked, dice);
}

// ---- the best ----

// Those with the most trophies first.
std::vector<Player> Everybody(const Battles& at) {
  std::vector<Player> players;
  // With an error code, a folder that does not exist yet means no players instead of an exception.
  std::error_code none;
  for (auto& file : std::filesystem::directory_iterator(at.folder / "battles", none)) {
    Player& player = players.emplace_back();
    // A file that cannot be read counts as empty text instead of ending the loop.
    FromDamagedJson(Player::Class(), &player, ReadFile(file.path()).value_or(""), [](auto&) {});
    player.playerId = file.path().filename();
  }
  // The trophies are swapped between the two sides but the ids are not, so more trophies come
  // first and then the smaller id. Without the id, equals could stand in any order, as a folder
  // lists its files in none in particular, and pages of a search might overlap. b with 50, c with
  // 70 and a with 50 become c, a, b.
  std::ranges::sort(players, [](auto& one, auto& other) {
    return std::tie(other.totalTrophy, one.playerId) < std::tie(one.totalTrophy, other.playerId);
  });
  return players;
}

// Whoever has won something.
std::vector<Player> Ranking(const Battles& at) {
  auto players = Everybody(at);
  // The order is kept, so a position in the result, counted from 1, is the rank.
  std::erase_if(players, [](auto& player) { return player.totalTrophy <= 0; });
  return players;
}

LeaderBoardResponse GetLeaderBoard(const Battles& at, const LeaderBoardRequest&) {
  LeaderBoardResponse answer;
  for (const Player& player : Ranking(at)) {
    if (std::ssize(answer.topRank) == GameConfig.TOP_PLAYER_IN_LEADERBOARD) break;
    TopPlayer& place = answer.topRank.emplace_back();
    // The new place is already counted here, so the first one gets 1.
    place.rank = int(answer.topRank.size());
    place.playerId = player.playerId;
    place.name = player.name;
    place.trophy = player.totalTrophy;
    place.avatarId = player.avatarIdText;
    place.frameId = player.frameId;
  }
  return answer;
}

GetPlayerRankResponse GetPlayerRank(const Battles& at, const GetPlayerRankRequest& asked) {
  const auto ranking = Ranking(at);
  // This searches the whole ranking, so a player too low for the leader board still learns her
  // rank.
  const auto place = std::ranges::find(ranking, asked.playerId, &Player::playerId);
  GetPlayerRankResponse answer;
  if (place == ranking.end())
    answer.message = "Win a battle, and you will stand here.";
  else
    answer.rank = int(place - ranking.begin()) + 1;
  return answer;
}

// ---- friends ----

constexpr std::size_t mostFriends = 200;

struct Tie : Record {  // what somebody is to a player, as Friend has it
  std::string friendId;
  int relationship = Friend::asks;
  FIELDS(Tie, Record, friendId, relationship)
};
struct Ties : Record {
  std::vector<Tie> people;
  FIELDS(Ties, Record, people)
};

// Each player has a list of her own, so a friendship stands in two files, and both must be
// changed.
std::filesystem::path TiesFile(const Battles& at, const std::string& player) {
  return FileOf(at.folder / "friendships", player);
}

// None: they are strangers.
std::optional<int> WhatIs(const Battles& at, const std::string& other, const std::string& player) {
  // The tie of other is looked up in the file of player. Swapping the ids asks the reverse: what
  // player is to other.
  const auto ties = Remember<Ties>(TiesFile(at, player));
  const auto found = std::ranges::find(ties.people, other, &Tie::friendId);
  return found == ties.people.end() ? std::nullopt : std::optional(found->relationship);
}

// Sets what other is to player, in the file of player alone; callers do the other side with the
// ids swapped. An empty what only removes the tie.
void Become(const Battles& at, const std::string& other, const std::string& player, std::optional<int> what) {
  auto ties = Remember<Ties>(TiesFile(at, player));
  // Removing the old tie first leaves one per person at most. It also makes room: with 200 ties,
  // an invitation among them can still become a friendship.
  std::erase_if(ties.people, [&](auto& tie) { return tie.friendId == other; });
  if (what) {
    if (ties.people.size() >= mostFriends) throw std::runtime_error("nobody has so many friends");
    Tie tie;
    tie.friendId = other;
    tie.relationship = *what;
    // The newest goes in front, so FriendInvitations, which stops after a few, gives the latest.
    ties.people.insert(ties.people.begin(), tie);
  }
  Store(TiesFile(at, player), ties);
}

void BecomeFriends(const Battles& at, const FriendAcceptationRequest& two) {
  Become(at, two.friendId, two.playerId, Friend::isOne);
  Become(at, two.playerId, two.friendId, Friend::isOne);
}

GeneralResponse AcceptFriend(const Battles& at, const FriendAcceptationRequest& asked) {
  // Without an invitation nothing changes, and the answer is still a success, so a game may repeat
  // its request. An empty optional equals no relationship.
  if (WhatIs(at, asked.friendId, asked.playerId) == Friend::asks) BecomeFriends(at, asked);
  return Done();
}

// Whoever asks somebody who has asked, too, has said yes.
GeneralResponse InviteFriend(const Battles& at, const FriendAcceptationRequest& asked) {
  // When a invites b, the file of b says that a asks, and that of a says that b wasAsked. If b
  // then invites a, WhatIs finds that a asks, and both become friends at once. Inviting oneself or
  // somebody without a file is refused before anything is written.
  if (asked.friendId == asked.playerId || !IsKnown(at, asked.friendId))
    throw std::runtime_error("nobody can be their friend");
  const auto before = WhatIs(at, asked.friendId, asked.playerId);
  if (before == Friend::asks) BecomeFriends(at, asked);
  // before still holds the old tie, so this also ends the case above. Repeated invitations and
  // existing friendships stay as they are.
  if (before) return Done();
  Become(at, asked.playerId, asked.friendId, Friend::asks);
  Become(at, asked.friendId, asked.playerId, Friend::wasAsked);
  return Done();
}

GeneralResponse DeclineFriend(const Battles& at, const FriendAcceptationRequest& asked) {
  // The tie goes on both sides, whatever it was, so this also ends a friendship or takes back
  // one's own invitation.
  Become(at, asked.friendId, asked.playerId, {});
  Become(at, asked.playerId, asked.friendId, {});
  return Done();
}

GetAllFriendsResponse GetAllFriends(const Battles& at, const GetAllFriendsRequest& asked) {
  GetAllFriendsResponse answer;
  // Open invitations are listed too, in both directions, and relationship tells them apart. Names
  // and trophies come from each person's own file at every request, so ties need not be updated
  // when they change.
  for (const Tie& tie : Remember<Ties>(TiesFile(at, asked.playerId)).people) {
    const Player known = Find(at, tie.friendId);
    Friend& person = answer.friends.emplace_back();
    person.friendId = tie.friendId;
    person.relationship = tie.relationship;
    person.name = known.name;
    person.avatarId = known.avatarId;
    person.avatarIdText = known.avatarIdText;
    person.totalTrophy = known.totalTrophy;
    person.level = LevelWith(known.totalTrophy);
  }
  return answer;
}

// Whoever has no name cannot be found by it.
SearchPlayerResponse SearchPlayer(const Battles& at, const SearchPlayerRequest& asked) {
  constexpr int mostOfAPage = 50;
  const std::string wanted = TextUtils::ToSearchable(asked.keyword);
  // 64 bits, as the product of two ints may not fit into one. Page 2 with size 20 skips 2 * 20 =
  // 40 matches.
  std::int64_t before = std::int64_t(std::max(0, asked.pageIndex)) * asked.size;
  SearchPlayerResponse answer;
  for (const Player& player : Everybody(at)) {
    const bool isMeant = player.playerId != asked.playerId && player.name != Player().name &&
                         TextUtils::ToSearchable(player.name).find(wanted) != std::string::npos;
    // The || stops at players who are not meant, so only matches use up before.
    if (!isMeant || before-- > 0) continue;
    if (std::ssize(answer.players) >= std::min(asked.size, mostOfAPage)) break;
    SearchedPlayer& found = answer.players.emplace_back();
    found.playerId = player.playerId;
    found.name = player.name;
    found.level = LevelWith(player.totalTrophy);
    found.totalTrophy = player.totalTrophy;
    found.avatarId = player.avatarId;
  }
  return answer;
}

// ---- what else is theirs ----

template <class Asked>
GeneralResponse Add(const Battles& at, const Asked& asked) {
  // Serves every request type that has a playerId and Added(). A resource of the same type and id
  // is replaced, not doubled, and moves to the end.
  Change(at, asked.playerId, [&](Player& player) {
    const GameResources& added = asked.Added();
    std::erase_if(player.resources, [&](auto& own) { return own.type == added.type && own.id == added.id; });
    player.resources.push_back(added);
  });
  return Done();
}

GetGameResourceResponse GetUnlockedResource(const Battles& at, const GetGameResourceRequest& asked) {
  GetGameResourceResponse answer;
  answer.resources = Find(at, asked.playerId).resources;
  // Only the copy in the answer is thinned out; the stored list keeps all types.
  std::erase_if(answer.resources, [&](auto& own) { return own.type != asked.resourceType; });
  return answer;
}

GetGameResourceDetailResponse GetResourceDetail(const Battles&, const GetGameResourceDetailRequest&) {
  return {};  // nothing is sold here
}

// ---- who answers what ----

struct Function {
  std::string_view operation;
  // One signature for all, so that functions with different request types fit into one table.
  std::string (*answer)(const Battles& at, const Dictionary& asked, const std::string& player);
};

// Only declared, not defined: the specialization below takes both types from the function pointer,
// so a function of another form does not compile in the table.
template <auto answer>
struct Serving;
template <class Response, class Asked, Response (*answer)(const Battles&, const Asked&)>
struct Serving<answer> {
  static std::string Serve(const Battles& at, const Dictionary& values, const std::string& player) {
    const Asked asked = DictionaryObjectMapper::FillFromDictionary(values, Asked());
    // Decided at compile time, as some request types have no playerId. The comparison comes before
    // the call, so a request that names somebody else touches no file.
    if constexpr (requires { asked.playerId; })
      if (!asked.playerId.empty() && asked.playerId != player) throw std::runtime_error("who is that?");
    return ToJson(answer(at, asked));
  }
};
template <auto answer>
constexpr auto By = &Serving<answer>::Serve;

// A new function needs only an entry here, as By makes its wrapper. Callers do not send these
// words themselves but what GetFunctionName makes of them.
constexpr Function functions[] = {{"getPlayer", By<GetPlayer>},
                                  {"updatePlayerName", By<UpdatePlayerName>},
                                  {"updatePlayerAvatar", By<UpdatePlayerAvatar>},
                                  {"setPlayerInfo", By<SetPlayerInfo>},
                                  {"checkGameVersion", By<CheckGameVersion>},
                                  {"onWatchedCoinAds", By<OnWatchedCoinAds>},
                                  {"winSong", By<Settle<10>>},
                                  {"loseSong", By<Settle<-10>>},
                                  {"saveSongTrophy", By<SaveSong>},
                                  {"cheatTrophy", By<CheatTrophy>},
                                  {"cheatMaxWeek", By<CheatMaxWeek>},
                                  {"getAllUnlockWeeks", By<GetAllUnlockWeeks>},
                                  {"getWeekDetail", By<GetWeekDetail>},
                                  {"getRandomFoeForPlayer", By<GetRandomFoe>},
                                  {"getLeaderBoard", By<GetLeaderBoard>},
                                  {"getPlayerRank", By<GetPlayerRank>},
                                  {"getAllFriends", By<GetAllFriends>},
                                  {"searchPlayer", By<SearchPlayer>},
                                  {"inviteFriend", By<InviteFriend>},
                                  {"acceptFriend", By<AcceptFriend>},
                                  {"declineFriend", By<DeclineFriend>},
                                  {"getUnlockedResource", By<GetUnlockedResource>},
                                  {"getResourceDetail", By<GetResourceDetail>},
                                  {"addCharacter", By<Add<AddCharacterResourceRequest>>},
                                  {"addGirlFriend", By<Add<AddaddGirlFriendResourceRequest>>},
                                  {"addOpponent", By<Add<AddOpponentResourceRequest>>},
                                  {"addNote", By<Add<AddNoteResourceRequest>>},
                                  {"addStage", By<Add<AddStageResourceRequest>>}};

}  // namespace

std::optional<std::string> Battles::Answer(std::string_view function, const Dictionary& asked,
                                           const std::string& player) const {
  const auto isMeant = [&](auto& each) {
    return CloudFunctionNames::GetFunctionName(each.operation) == function;
  };
  const auto found = std::ranges::find_if(functions, isMeant);
  // The table is constant, so an unknown name is turned away without waiting for the lock.
  if (found == std::end(functions)) return {};
  std::lock_guard lock(oneByOne_);
  return found->answer(*this, asked, player);
}

std::vector<FriendInvitationNotification> Battles::FriendInvitations(const std::string& player) const {
  constexpr std::size_t most = 10;
  std::lock_guard lock(oneByOne_);
  std::vector<FriendInvitationNotification> all;
  for (const Tie& tie : Remember<Ties>(TiesFile(*this, player)).people) {
    if (tie.relationship != Friend::asks) continue;
    FriendInvitationNotification& invitation = all.emplace_back();
    // Made from the id alone, so an invitation keeps its identifier from one call to the next.
    invitation.identifier = "friend-" + tie.friendId;
    invitation.invitorId = tie.friendId;
    invitation.invitorName = Find(*this, tie.friendId).name;
    if (all.size() == most) break;
  }
  return all;
}

SongCounts Battles::Count(const SongOpinion& said) const {
  constexpr std::size_t mostSongs = 500;
  std::lock_guard lock(oneByOne_);
  auto counts = Remember<SongCounts>(folder / "shared-songs");
  // The sums and comparisons below rely on 0 and 1, and nothing has been written yet when this
  // throws.
  for (int each : {said.like, said.dislike, said.played})
    if (each != 0 && each != 1) throw std::runtime_error("nobody has more than one opinion");
  if (said.OnlyAsks()) return counts;
  auto song = std::ranges::find(counts.songs, said.songId, &SongCount::songId);
  if (song == counts.songs.end()) {
    // The limit holds for new songs only; those already listed are still counted.
    if (said.songId.empty() || counts.songs.size() >= mostSongs) throw std::runtime_error("no such song");
    // Inserting may move the elements and invalidate song, so it takes the iterator that emplace
    // returns.
    song = counts.songs.emplace(song);
    song->songId = said.songId;
  }
  song->played += said.played == 1;
  // A like and a dislike at once are no opinion; then, as with neither, only played can change.
  if (said.like + said.dislike == 1)
    Change(*this, said.playerId, [&](Player& player) {
      auto before = std::ranges::find(player.opinions, said.songId, &SongCount::songId);
      if (before == player.opinions.end()) {
        before = player.opinions.emplace(before);
        before->songId = said.songId;
      }
      // exchange returns the old opinion and stores the larger one, so only a step from 0 to 1
      // counts: the first like gives 1 > 0 and adds 1, the second 1 > 1 and adds 0. Nothing is
      // taken back: a dislike after a like is counted beside it.
      song->like += said.like > std::exchange(before->like, std::max(before->like, said.like));
      song->dislike += said.dislike > std::exchange(before->dislike, std::max(before->dislike, said.dislike));
    });
  Store(folder / "shared-songs", counts);
  return counts;
}

}  // namespace backend
