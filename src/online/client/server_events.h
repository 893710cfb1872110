// Events that our servers publish: some songs for a short time, sung in their order, and what each earns.
#pragma once
#include "core/date_time.h"
#include "core/servers/server_call.h"
#include "core/values/song_resources.h"

namespace quorvel {

// What singing a song of an event earns.
struct SongEventReward {
  std::string Label, IconUrl;
  std::filesystem::path IconCachePath;  // where the picture of IconUrl is kept
  std::function<void(Then onSuccess, Then onFailed)> Grant;
  bool isCoins = false;  // otherwise a character
};
SongEventReward CoinSongEventReward(int amount);

// ---- as servers send them ----

struct SongEvent : Record {
  std::string identifier;  // of the shared song; empty: this stands for none
  std::string songId, songName;
  int coin = 0, requireAds = 0;
  std::string rewardCharacterId;
  SongCharacter rewardCharacter;

  static constexpr bool hasUnlistedFields = true;
  std::string EventId;

  bool Finished() const;
  std::vector<SongEventReward> Rewards() const;
  std::vector<SongEventReward> OwedRewards() const;  // of one that was sung: what has not been paid yet

  FIELDS(SongEvent, Record, identifier, songId, songName, coin, requireAds, rewardCharacterId,
         rewardCharacter)
};

struct RawEvent : Record {
  std::string eventId, type, backgroundUrl, title, primaryContent, secondaryContent, publishDate, expireDate;
  std::vector<SongEvent> songs;

  FIELDS(RawEvent, Record, eventId, type, backgroundUrl, title, primaryContent, secondaryContent, publishDate,
         expireDate, songs)
};

// ---- as the game uses them ----

struct GameEvent {
  static constexpr const char *ModeEvent = "Mode", *LoginEvent = "Login";  // their types

  std::string EventId, Title, PrimaryContent, SecondaryContent, BackgroundUrl;
  DateTime LocalPublishedDate, LocalExpiredDate;
  std::vector<SongEvent> SongEvents;

  GameEvent() = default;
  explicit GameEvent(const RawEvent& raw);

  bool Published() const;
  bool Expired() const;
  bool Finished() const { return GetCurrentSongEvent().identifier.empty(); }
  SongEvent GetCurrentSongEvent() const;  // the first that the player has not sung yet
};
using ModeGameEvent = GameEvent;

struct GetEventResponse : Record {
  std::vector<RawEvent> events;

  std::vector<ModeGameEvent> ModeGameEvents() const;  // the earliest first

  FIELDS(GetEventResponse, Record, events)
};

}  // namespace quorvel
