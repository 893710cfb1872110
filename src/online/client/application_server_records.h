// What the application server is asked, and what it answers. Names and order of the fields are the server's.
#pragma once
#include <algorithm>
#include <variant>

#include "catalogue/unlock_week.h"
#include "core/servers/server_records.h"
#include "core/texts/text_utils.h"
#include "core/values/kept_values.h"
#include "online/client/cloud_song.h"
#include "online/client/online_player.h"

namespace quorvel {

// FIELDS names the record, its base and then the record's own fields in the order of their
// declaration. The macro cannot see a member that is left out, so a new field has to be written in
// both places.
struct BaseRequest : Record {  // a question that says nothing more
  FIELDS(BaseRequest, Record)
};

// ---- players ----

struct GetPlayerRequest : Record {
  std::string playerId;
  int avatarId = 0;
  std::string name;
  int maxWeek = 0, totalTrophy = 0;
  bool useSynchronizationData = false;

  FIELDS(GetPlayerRequest, Record, playerId, avatarId, name, maxWeek, totalTrophy, useSynchronizationData)
};

struct OnlineUpdatePlayerNameRequest : Record {
  std::string playerId, name;

  FIELDS(OnlineUpdatePlayerNameRequest, Record, playerId, name)
};
// Has no flag for success, unlike SpendCoinResponse: the name is all that it says.
struct UpdatePlayerNameResponse : Record {
  std::string name;

  FIELDS(UpdatePlayerNameResponse, Record, name)
};

// What a player has set up, or looks like now.
template <class T>
struct SetPlayerInfoRequest : ExtendedRequest {
  // The player is named by deviceId, so the caller hands over the info alone. Within the
  // initializers, the moved `info` is the parameter and not the member.
  explicit SetPlayerInfoRequest(T info) : playerId(deviceId), info(std::move(info)) {}
  std::string playerId;
  T info;

  FIELDS(SetPlayerInfoRequest, ExtendedRequest, playerId, info)
};

// The call UpdatePlayerAvatar takes these two values loose and returns a bare int; this record and
// the next hold the same as objects.
struct UpdatePlayerAvatarRequest : Record {
  UpdatePlayerAvatarRequest(std::string playerId, int avatarId)
      : playerId(std::move(playerId)), avatarId(avatarId) {}
  std::string playerId;
  int avatarId = 0;

  FIELDS(UpdatePlayerAvatarRequest, Record, playerId, avatarId)
};

struct UpdatePlayerAvatarResponse : Record {
  int avatarId = 0;

  FIELDS(UpdatePlayerAvatarResponse, Record, avatarId)
};

// All that a player begins with, in one answer. No question asks for it yet.
struct InitializationDataRequest : BaseRequest {
  std::string playerId;

  FIELDS(InitializationDataRequest, BaseRequest, playerId)
};
// Brings together what GetPlayer and GetAllUnlockWeeks answer one by one.
struct InitializationDataResponse : Record {
  Jov::Online::Player player;
  UnlockWeekCollection unlockWeeks;

  FIELDS(InitializationDataResponse, Record, player, unlockWeeks)
};

struct GameVersionRequest : Record {
  // CheckGameVersion takes no argument, so a request has to be complete as it is made: these
  // defaults fill it without the caller's help.
  std::string os = "android", version = Application::version;

  FIELDS(GameVersionRequest, Record, os, version)
};
struct GameVersionResponse : Record {
  std::string updateOption;  // "flexible" or "immediate": there is a newer version
  std::string appStoreUrl;

  FIELDS(GameVersionResponse, Record, updateOption, appStoreUrl)
};

// ---- battles ----

struct FakeFoeRequest : Record {
  std::string playerId;
  int totalTrophy = 0;
  std::string songId;
  int songWeek = 0;
  Difficulty difficulty = Difficulty::easy;
  // Neither of the two sides, which are 0 and 1. MockApplicationServer reads it as 0.
  int character = -1;

  FIELDS(FakeFoeRequest, Record, playerId, totalTrophy, songId, songWeek, difficulty, character)
};
// Answers both WinSong and LoseSong. SaveSong, for a song that nobody has won, brings nothing
// back.
struct BattleResultResponse : Record {
  int totalTrophy = 0, changedTrophy = 0, coin = 0, coinBonus = 0, level = 0;

  FIELDS(BattleResultResponse, Record, totalTrophy, changedTrophy, coin, coinBonus, level)
};

struct CheatTrophyReqeuest : Record {
  CheatTrophyReqeuest(std::string playerId, int trophy) : playerId(std::move(playerId)), trophy(trophy) {}
  std::string playerId;
  // A total and not a difference, unlike CheatCoinRequest::coin: 500 means 500 trophies, not 500
  // more.
  int trophy = 0;  // from now on

  FIELDS(CheatTrophyReqeuest, Record, playerId, trophy)
};

struct UnlockWeekRequest : Record {
  std::string playerId;
  int maxWeek = 0;

  FIELDS(UnlockWeekRequest, Record, playerId, maxWeek)
};
struct UnlockWeekResponse : Record {
  // Need not be the week that was asked for: MockApplicationServer says 1 to every request.
  int maxWeek = 0;

  FIELDS(UnlockWeekResponse, Record, maxWeek)
};
struct GetWeekDetailResponse : Record {
  std::vector<UnlockWeek> weeks;

  FIELDS(GetWeekDetailResponse, Record, weeks)
};

// ---- the board of trophies ----

struct TopPlayer : Record {
  int rank = 0;
  std::string playerId, name;
  int trophy = 0;
  // Texts here, while avatarId is an int in GetPlayerRequest and SearchedPlayer, so one has to be
  // converted before they are compared.
  std::string avatarId, frameId;

  FIELDS(TopPlayer, Record, rank, playerId, name, trophy, avatarId, frameId)
};
using LeaderBoardRequest = BaseRequest;
// GetLeaderBoard takes no argument, so the question does not say who asks. A player's own rank
// comes from GetPlayerRank.
struct LeaderBoardResponse : Record {
  std::vector<TopPlayer> topRank;

  FIELDS(LeaderBoardResponse, Record, topRank)
};

struct GetPlayerRankRequest : Record {
  std::string playerId;

  FIELDS(GetPlayerRankRequest, Record, playerId)
};
struct GetPlayerRankResponse : Record {
  int rank = 0;
  std::string message;  // why there is none

  // Goes by the message and not by the rank: rank 5 with a message is outside the ranking, while a
  // fresh answer with rank 0 and no message counts as inside.
  bool IsInRanking() const { return message.empty(); }

  FIELDS(GetPlayerRankResponse, Record, rank, message)
};

// ---- friends ----

struct GetAllFriendsRequest : Record {
  std::string playerId;

  FIELDS(GetAllFriendsRequest, Record, playerId)
};
struct GetAllFriendsResponse : Record {
  std::vector<Friend> friends;

  // Sorts a copy, so `friends` keeps the order in which it came. Names are compared in their
  // searchable form, and friends whose forms are equal stay in their former order, as the sort is
  // stable.
  std::vector<Friend> OrderredFriends() const {  // by name
    auto ordered = friends;
    std::ranges::stable_sort(ordered, {},
                             [](const Friend& somebody) { return TextUtils::ToSearchable(somebody.name); });
    return ordered;
  }

  FIELDS(GetAllFriendsResponse, Record, friends)
};

// To somebody who has asked to be a friend, who is one, or who shall become one.
struct FriendAcceptationRequest : Record {
  // The player comes first here, but AcceptFriendInvitation and DeclineFriend take the friend
  // first. Both are strings, so the compiler does not notice when they are swapped.
  FriendAcceptationRequest(std::string playerId, std::string friendId)
      : playerId(std::move(playerId)), friendId(std::move(friendId)) {}
  std::string playerId, friendId;

  FIELDS(FriendAcceptationRequest, Record, playerId, friendId)
};
using FriendDeclinedRequest = FriendAcceptationRequest;

struct SearchPlayerRequest : Record {
  std::string playerId, keyword;
  // The size starts at 0, where RequestFilter starts with 10 to a page, so whoever asks has to set
  // it.
  int pageIndex = 0, size = 0;

  FIELDS(SearchPlayerRequest, Record, playerId, keyword, pageIndex, size)
};
struct SearchedPlayer : Record {
  std::string playerId, name;
  int level = 0, totalTrophy = 0, avatarId = 0;

  // Sends nothing: it builds the entry for a list of friends, already marked as asked. What is not
  // copied here keeps the defaults of Friend.
  Friend Asked() const {  // to be a friend
    Friend asked;
    asked.friendId = playerId;
    asked.name = name;
    asked.level = level;
    asked.totalTrophy = totalTrophy;
    asked.avatarId = avatarId;
    asked.relationship = Friend::wasAsked;
    return asked;
  }

  FIELDS(SearchedPlayer, Record, playerId, name, level, totalTrophy, avatarId)
};
struct SearchPlayerResponse : Record {
  std::vector<SearchedPlayer> players;

  FIELDS(SearchPlayerResponse, Record, players)
};

// ---- coins ----

struct SpendCoinRequest : Record {
  std::string playerId;
  int spendingCoin = 0;
  std::string purpose;

  FIELDS(SpendCoinRequest, Record, playerId, spendingCoin, purpose)
};
struct SpendCoinResponse : Record {
  int remainCoin = 0;
  std::string message;
  // False until it is set, so a fresh answer counts as a failure, and its remainCoin of 0 does not
  // speak of an empty purse.
  bool success = false;

  FIELDS(SpendCoinResponse, Record, remainCoin, message, success)
};

struct OnWatchedCoinAdsRequest : Record {
  std::string playerId;

  FIELDS(OnWatchedCoinAdsRequest, Record, playerId)
};
struct OnWatchedCoinAdsResponse : Record {
  // What is left after this one: MockApplicationServer turns 3 into 2.
  int availableCoinAds = 0;
  std::string message;
  // The coin is the whole purse afterwards and not the gain. With 200 coins and a bonus of 50,
  // MockApplicationServer answers 250 and leaves coinBonus at 0.
  int coin = 0, coinBonus = 0;

  FIELDS(OnWatchedCoinAdsResponse, Record, availableCoinAds, message, coin, coinBonus)
};

struct CheatCoinRequest : Record {
  std::string playerId;
  int coin = 0;  // to be added

  FIELDS(CheatCoinRequest, Record, playerId, coin)
};

// The call CheatCoin does not return this but a PlayerTrophy.
struct CheatCoinResponse : Record {  // of a server that keeps the purse
  bool success = false;
  int coin = 0;

  FIELDS(CheatCoinResponse, Record, success, coin)
};

// ---- songs that players share ----

struct RequestFilter : Record {
  int pageIndex = 0, pageSize = 10;
  std::string keyword;

  // The first page of ten without a keyword has the key "all_0_10_". The keyword stands last, so
  // underscores in it cannot be taken for those between the numbers. A field added to the filter
  // belongs in here too, or different questions would share a key. It covers the filter alone: the
  // playerId of GetPlayerCloudSongsRequest is not in it.
  std::string CachedKey() const { return Key("all_", pageIndex, "_", pageSize, "_", keyword); }

  FIELDS(RequestFilter, Record, pageIndex, pageSize, keyword)
};
// Holds the filter as a field of its own instead of inheriting its fields. The names given to it
// below are one and the same type, so overloads cannot tell them apart.
struct FilterableRequest : Record {
  RequestFilter filter;

  FIELDS(FilterableRequest, Record, filter)
};
using GetCloudSongsRequest = FilterableRequest;
using GetEventSongsRequest = FilterableRequest;
using GetExpiredEventRequest = FilterableRequest;
// Its FIELDS names FilterableRequest as the base, and lists just what is added to the filter.
struct GetPlayerCloudSongsRequest : FilterableRequest {
  std::string playerId;

  FIELDS(GetPlayerCloudSongsRequest, FilterableRequest, playerId)
};
// Favourites are known to the device, so the request names the songs themselves, without a player
// or a page.
struct GetFavoriteCloudSongsRequest : Record {
  std::vector<std::string> identifiers;

  FIELDS(GetFavoriteCloudSongsRequest, Record, identifiers)
};

struct GetCloudSongsResponse : Record {
  std::vector<CloudSong> songs;

  FIELDS(GetCloudSongsResponse, Record, songs)
};
using GetNewestCloudSongsResponse = GetCloudSongsResponse;
using GetHottestCloudSongsResponse = GetCloudSongsResponse;
using GetPlayerCloudSongsResponse = GetCloudSongsResponse;
using GetFavoriteCloudSongsResponse = GetCloudSongsResponse;
using GetEventSongsResponse = GetCloudSongsResponse;
// Stands apart from GetCloudSongsResponse, whose other names are mere aliases, because its songs
// are of another type.
struct GetTrendingCloudSongsResponse : Record {
  std::vector<TrendingCloudSong> songs;

  FIELDS(GetTrendingCloudSongsResponse, Record, songs)
};

// Liking and disliking send the same record; which of the two is meant depends on the call.
struct LikeSongRequest : Record {
  std::string playerId, songId;

  FIELDS(LikeSongRequest, Record, playerId, songId)
};
using DislikeSongRequest = LikeSongRequest;
// Differs from DislikeSongResponse in the name of its count, so the two cannot be one type.
// MockApplicationServer fills in the identifier and leaves the count at 0.
struct LikeSongResponse : Record {
  std::string identifier;
  int like = 0;

  FIELDS(LikeSongResponse, Record, identifier, like)
};
struct DislikeSongResponse : Record {
  std::string identifier;
  int dislike = 0;

  FIELDS(DislikeSongResponse, Record, identifier, dislike)
};

// Favourites stay on the device. A server that knew them would be told so.
struct SetFavoriteCloudSongRequest : Record {
  std::string playerId, songIdentifier;

  FIELDS(SetFavoriteCloudSongRequest, Record, playerId, songIdentifier)
};
using SetFavoriteCloudSongResponse = GeneralResponse;

// OnPlayedCloudSong returns void, so whoever sends this gets no word of what became of it.
struct PlayedCloudSongRequest : Record {
  std::string ownerId, songId, identifier;

  FIELDS(PlayedCloudSongRequest, Record, ownerId, songId, identifier)
};

struct ConvertSongRequest : Record {
  // The time is taken when the request is made, in UTC and with the month first: five past three
  // in the afternoon on the fourth of March begins with "03/04" and ends with "15:05:00". A copy
  // keeps the time of its original.
  std::string rawPath, created = DateTime::UtcNow().Text("MM/dd/yyyy HH:mm:ss");

  FIELDS(ConvertSongRequest, Record, rawPath, created)
};
struct ConvertSongResponse : Record {
  // Does not promise a path: MockApplicationServer answers true and leaves convertedPath empty.
  bool success = false;
  std::string message, convertedPath;

  FIELDS(ConvertSongResponse, Record, success, message, convertedPath)
};

struct UploadSongResponse : Record {  // players share songs elsewhere; that is told here
  bool success = false;
  std::string message;

  // Sets the reason alone and relies on `success` being false by default.
  static UploadSongResponse Failure(const std::string& why) {
    UploadSongResponse failure;
    failure.message = why;
    return failure;
  }
  static UploadSongResponse Success() {
    UploadSongResponse answer;
    answer.success = true;
    return answer;
  }

  FIELDS(UploadSongResponse, Record, success, message)
};

// ---- singers, notes and stages that players have shared ----

ENUM(GameResourceType, character, girlFriend, opponent, note, stage)

struct GameResources : Record {
  std::string type, name, id;
  bool isCloud = false;

  // Takes the id before the name, while the fields stand the other way round. Both are strings, so
  // a swap would compile.
  static GameResources CreateCharacter(const std::string& id, const std::string& name, bool isCloud) {
    GameResources made;
    made.type = NameOf(GameResourceType::character);
    made.name = name;
    made.id = id;
    made.isCloud = isCloud;
    return made;
  }

  FIELDS(GameResources, Record, type, name, id, isCloud)
};

struct GetGameResourceRequest : Record {
  // Static, so it belongs to the type and is no field that FIELDS could list. The other requests
  // with an action do the same.
  static constexpr const char* action = "getUnlockedResource";
  GetGameResourceRequest(const std::string& playerId, GameResourceType type)
      : playerId(playerId), resourceType(NameOf(type)) {}
  std::string playerId, resourceType;

  FIELDS(GetGameResourceRequest, Record, playerId, resourceType)
};
struct GetGameResourceResponse : Record {
  std::vector<GameResources> resources;

  FIELDS(GetGameResourceResponse, Record, resources)
};

struct GetGameResourceDetailRequest : Record {
  static constexpr const char* action = "getResourceDetail";
  // Names no player: the details are asked for by kind alone, and an entry is told from the others
  // by its id.
  explicit GetGameResourceDetailRequest(GameResourceType type) : resourceType(NameOf(type)) {}
  std::string resourceType;

  FIELDS(GetGameResourceDetailRequest, Record, resourceType)
};
struct GameResourceDetail : Record {
  std::string id;
  // A float, while SpendCoinRequest counts in int, so it has to be converted before it is paid.
  float price = 0;

  FIELDS(GameResourceDetail, Record, id, price)
};
struct GetGameResourceDetailResponse : Record {
  std::vector<GameResourceDetail> detail;

  FIELDS(GetGameResourceDetailResponse, Record, detail)
};

// One more is the player's. Each kind has a function of its own, which takes it by another name.
#define ADD_RESOURCE(Self, resource, function)                         \
  struct Self : Record {                                               \
    static constexpr const char* action = function;                    \
    Self(GameResources added, std::string playerId)                    \
        : resource(std::move(added)), playerId(std::move(playerId)) {} \
    GameResources resource;                                            \
    std::string playerId;                                              \
    const GameResources& Added() const { return resource; }            \
    FIELDS(Self, Record, resource, playerId)                           \
  };
// The second argument becomes the name of the field, so this one has `character` where the note's
// has `note`. Added() reaches it under one name, and code that visits the variant below need not
// know the kind. A new kind needs a line here, a place in the variant and a GameResourceType. None
// of them has a default constructor, so the variant has none either and must be made from one of
// them.
ADD_RESOURCE(AddCharacterResourceRequest, character, "addCharacter")
ADD_RESOURCE(AddaddGirlFriendResourceRequest, girlFriend, "addGirlFriend")
ADD_RESOURCE(AddOpponentResourceRequest, opponent, "addOpponent")
ADD_RESOURCE(AddNoteResourceRequest, note, "addNote")
ADD_RESOURCE(AddStageResourceRequest, stage, "addStage")
#undef ADD_RESOURCE
using AddGameResourceRequest =
    std::variant<AddCharacterResourceRequest, AddaddGirlFriendResourceRequest, AddOpponentResourceRequest,
                 AddNoteResourceRequest, AddStageResourceRequest>;
using AddGameResourceResponse = GeneralResponse;

// Has no request record to go with it: GetCloudCharacterById takes a bare list of ids.
struct GetCloudCharacterResourceResponse : Record {
  std::vector<SongCharacter> characters;

  FIELDS(GetCloudCharacterResourceResponse, Record, characters)
};

}  // namespace quorvel
