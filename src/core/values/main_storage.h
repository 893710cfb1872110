// The largest section of the player's progress.
#pragma once
#include "core/asks.h"
#include "core/date_time.h"
#include "core/values/base_storage.h"
#include "core/values/cloud_song_records.h"
#include "core/values/song_resources.h"

namespace quorvel {

class MainStorage : public BaseStorage {
 public:
  // Under which some of it is kept.
  static inline Asks<std::string()> EventId{"MainStorage::EventId"};  // empty outside events
  static inline Asks<std::optional<GameMode>()> Mode{"MainStorage::Mode"};

  // clang-format off

  // ---- the player, and how songs are played ----
  KEPT_TEXT(  PlayerName,            (), "PlayerNameKey",             "Anonymous")
  KEPT_TEXT(  PlayerAvatarId,        (), "PlayerAvatarIdKey",         "")
  KEPT_INT(   PlayerAvatar,          (), "PlayerAvatarKey",           0)
  KEPT_TEXT(  CustomGamePause,       (), "CustomGamePauseKey",        "")
  KEPT_SWITCH(ContinuousComboEffect, (), "IsContinuosComboEffectKey", 1)

  // ---- the highest week that is open, in the story and in each event ----
  KEPT_INT(CurrentWeekUnlockOf,     (Id event), event + "current-week-unlock",             0)
  KEPT_INT(CurrentWeekUnlockNoteUp, (), Key("current-week-unlock_", EventId(), "note-up"), 0)

  // ---- shared songs ----
  KEPT_RECORD(WatchedCloudSongs,  AdsCloudSongWrapper,      "watched-cloud-songs",         Layout::indented)
  KEPT_RECORD(LikedCloudSongs,    LikedCloudSongWrapper,    "liked-cloud-songs",           Layout::indented)
  KEPT_RECORD(DislikedCloudSongs, DislikedCloudSongWrapper, "disliked-cloud-songs",        Layout::indented)
  KEPT_RECORD(RecentResources,    RecentResourceCollection, "RecentResourceCollectionKey", Layout::compact)

  // clang-format on

  static int GetCurrentWeekUnlock() { return GetCurrentWeekUnlockOf(EventId()); }
  static void SetCurrentWeekUnlock(int week) { SetCurrentWeekUnlockOf(EventId(), week); }

  static bool HasPlayerName() { return GetPlayerName() != "Anonymous"; }
  static bool IsEnableMechanism();  // the story always has the mechanisms of its songs
  static void SetEnableMechanism(int value) { Keep("IsEnableMechanismKey", value); }

  static void AddFavoriteSong(Id song);
  static void RemoveFavoriteSong(Id song);
  static std::vector<std::string> GetFavoriteSongs();
  static SongCharacter GetSelectedCloudSongCharacter();  // who sings them; at first SongCharacter::Default()
  static void SetSelectedCloudSongCharacter(const SongCharacter& character);
  static bool IsCloudSongAboutShown() { return Kept<int>("cloud-song-about") == 1; }
  static void SetCloudSongAboutShown() { Keep("cloud-song-about", 1); }
  static bool IsCloudCharacterSelected() { return Kept<int>("selected-cloud-character") == 1; }
  static void SetCloudCharacterSelected() { Keep("selected-cloud-character", 1); }
  static bool IsEventSongPlayed(Id song) { return Kept<int>("played_song_event_" + song) == 1; }
  static void SetEventSongPlayed(Id song) { Keep("played_song_event_" + song, 1); }
  KEPT_INT(EventSongPrizes, (Id song), "prizes_song_event_" + song, 0)  // so many the player has

  // ---- when something was downloaded, on the player's clock ----
  static bool IsCachedSongDataExpired();  // also before the first download
  static void SetCachedSongDataTime(DateTime time);
  static bool IsCachedSongDataAdsExpired();
  static void SetCachedSongDataAdsTime(DateTime time);
  static bool IsSongAssetExpired(Id song);
  static void SetSongAssetTime(Id song, DateTime time);
  static void ClearSongAssetTime(Id song) { DeleteKey("SongAssetKey_" + song); }

  // ---- a battle that the player left: its price is due at the next visit to the lobby ----
  static void SaveAbandonedGame(Id game, int crownPenalty, Id song);
  static std::string GetAbandonedGameId() { return Kept<std::string>("AbandonedGameIdKey"); }
  static bool HasAbandonedGame() { return !GetAbandonedGameId().empty(); }
  static int GetAbandonedGameCrownPenalty() { return Kept<int>("AbandonedGameCrownPenaltyKey"); }
  static std::string GetAbandonedGameSongId() { return Kept<std::string>("AbandonedGameSongIdKey"); }
  static void SettleAbandonedGame(int crowns);  // so many of them
  static void ClearAbandonedGame();

  static std::string GetBackupDataId();  // made when it is first asked for
};

}  // namespace quorvel
