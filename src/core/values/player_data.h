// What the player has and has done, kept in the preferences.
#pragma once
#include <array>
#include <optional>

#include "core/date_time.h"
#include "core/debug_log.h"
#include "core/difficulty.h"
#include "core/values/game_config.h"
#include "core/values/kept_values.h"
#include "core/values/song_entry.h"

namespace quorvel {

// Items that help through a song.
ENUM(BoostType, Health, SpeedDown, SpeedUp, GhostTap, LuckyStar, Speed)

// Screens, songs and shops read and write here at the moment they need it: nothing is held in between.
class PlayerData {
 public:
  // ---- only as long as the program runs ----
  static inline bool& IsDebugMode = DebugLog::isOn;  // developers see more
  static inline bool IsAppJustStarted = true;
  static inline bool IsTutorialPlay = false;  // the first start of all went straight into a song
  static inline bool LoginBonusShownThisSession = false;
  static inline bool FreeReviveOfferShown = false;

  // clang-format off

  // ---- coins, gems and items ----
  KEPT_INT(  Coin,                 (),                "PlayerCoin",             FirstCoins())
  KEPT_INT(  Gem,                  (),                "PlayerGem",              0)
  KEPT_INT(  PlayerItem,           (Id item),         Key("PlayerItem-", item), -1)  // -1: never had one
  KEPT_INT(  GachaItemCount,       (Id item),         Key("gachaItem_", item),  0)
  KEPT_INT(  BoostItemCount,       (BoostType boost), Key("num_", boost),       0)
  KEPT_FLOAT(CustomBoostSpeedRate, (),                "CustomBoostSpeedRate",   2)

  // ---- what is open, and what is chosen ----
  KEPT_SWITCH(CharacterUnlockedById, (Id character),           Key("unlock_char_", character),          0)
  KEPT_SWITCH(CharacterUnlocked,     (Id list, Id character),  MakeCharacterUnlockKey(list, character), 0)
  KEPT_SWITCH(WeaponUnlocked,        (Id weapon),                  Key("UnlockWeapon", weapon),            0)
  KEPT_SWITCH(WeekUnlocked,          (GameMode mode, Id week), Key("WeekUnlock-", week, "-", mode),     0)
  KEPT_SWITCH(WeekComplete,          (GameMode mode, Id week), Key("WeekComplete-", week, "-", mode),   0)
  KEPT_SWITCH(ShowGacha,             (Id gacha),               Key("show_gacha_", gacha),               0)
  KEPT_INT(   CurrentLocalAvatarId,  (),                       "CurrentLocalAvatarId",                  0)
  KEPT_TEXT(  CurrentLocalFrameId,   (),                       "CurrentLocalFrameId",                   "default")
  KEPT_TEXT(  CurrentGunId,          (),                       "current_gun_id",                        GameConfig.DEFAULT_GUN_ID)

  // ---- results and rankings ----
  KEPT_TEXT(ListTotalPPCached,   (Id table), Key("ListTotalPPCached_", table),                             "")
  KEPT_TEXT(ListPlayerPP,        (Id table), Key("listPlayerPP_", table),                                  "")
  KEPT_INT( TotalPPAllTimeCloud, (),         Key("ToTalPPAllTimeCloud", GameConfig.PLAYER_INFO_TABLE_KEY), 0)
  KEPT_INT( MaxPPOfSongCloud,    (),         Key("MaxPPOfSongCloud", GameConfig.PLAYER_INFO_TABLE_KEY),    0)
  KEPT_TEXT(FavoriteSongCloud,   (),         Key("FavoriteSongCloud", GameConfig.PLAYER_INFO_TABLE_KEY),   "")

  // ---- counters, days and places ----
  KEPT_INT( NumberTimePlayGame,                  (), "number_time_play_game",               0)
  KEPT_INT( NumberTimePlaySong,                  (), "number_time_play_song",               0)
  KEPT_INT( BFSelectCount,                       (), "BF_Select_Count",                     0)
  KEPT_INT( GFSelectCount,                       (), "GF_Select_Count",                     0)
  KEPT_INT( NumTimeGetMoreCoinByAdsInDay,        (), "NumTimeGetMoreCoinByAdsInDay",        0)
  KEPT_INT( NumberAdAccumulateReward,            (), "NumberAdAccumulateReward",            0)
  KEPT_INT( NumberTimeReceiveAdAccumulateReward, (), "NumberTimeReceiveAdAccumulateReward", 0)
  KEPT_TEXT(LastTimeOutGame,                     (), "last_time_out_game",                  "")
  KEPT_TEXT(LastTimeShowRateGame,                (), "last_time_show_rate_game",            "")
  KEPT_TEXT(CountryCode,                         (), "country_code",                        "")
  KEPT_TEXT(SongDataUrlDownloaded,               (), "SongDataUrlDownloaded",               "")
  KEPT_TEXT(SongDataDownloadedByVersion,         (), "SongDataDownloadedByVersion",         "")  // of the game
  KEPT_TEXT(SongDataAdsUrlDownloaded,            (), "SongDataAdsUrlDownloaded",            "")

  // ---- events and the login bonus ----
  KEPT_INT(   EventPoint,              (Id event),            Key("EventPoint-", event),                           0)
  KEPT_INT(   EventRank,               (Id event),            Key("EventRank-", event),                            0)
  KEPT_SWITCH(EventRewardReceived,     (Id event, Id reward), Key("EventRewardReceived-", event, "-", reward),     0)
  KEPT_SWITCH(EventRewardClaimed,      (Id event),            Key("EventRewardClaimed-", event),                   0)
  KEPT_INT(   LoginDay,                (Id bonus),            Key("login-day-", bonus),                            0)
  KEPT_SWITCH(LoginBonusRewardClaimed, (Id bonus, int day),   Key("login-bonus-claimed-reward-", bonus, "-", day), 0)

  // ---- song lists, options and music ----
  KEPT_SWITCH(FavoriteSong,             (GameMode mode, Id song), Key("favorite_song_", mode, "_", song), 0)
  KEPT_INT(   ModPinnedIndex,           (GameMode mode),          Key("ModPinnedIndex_", mode),           0)
  KEPT_INT(   ModPinStatus,             (GameMode mode, Id mod),  Key("ModPinStatus_", mode, "_", mod),   0)
  KEPT_INT(   PlayRepeatMusicType,      (),                       "PlayRepeatMusicType",                  2)
  KEPT_SWITCH(PlayRandomMusic,          (),                       "IsPlayRandomMusic",                    0)
  KEPT_INT(   NoteColorSlot,            (Id skin),                Key("NOTE-Color-Slot-", skin),          0)
  KEPT_SWITCH(NoteColorChangingEnabled, (),                       "NOTE-Color-Changing-Enabled",          0)

  // ---- done once ----
  KEPT_SWITCH(ConvertHighScoreOldToNew,          (), "IsConvertHighScoreOldToNew",          0)
  KEPT_SWITCH(RePostStoryModeScoreToServer,      (), "IsRePostStoryModeScoreToServer",      0)
  KEPT_SWITCH(GetDataPlayerStatisticsFromPPInfo, (), "IsGetDataPlayerStatisticsFromPPInfo", 0)
  KEPT_SWITCH(ShowDialogAdjustLatencyAudio,      (), "is-show-dialog-adjust-latency-audio", 0)

  // clang-format on

  // Whoever has moved away with the coins does not begin anew.
  static constexpr const char* sentParcels = "SentParcels";  // ids (online/client/parcel.h)
  static int FirstCoins() { return Preferences::The().Has(sentParcels) ? 0 : GameConfig.DEFAULT_PLAYER_COIN; }

  static void IncreaseNumberTimePlayGame() { SetNumberTimePlayGame(GetNumberTimePlayGame() + 1); }
  static void IncreaseNumberTimePlaySong() { SetNumberTimePlaySong(GetNumberTimePlaySong() + 1); }
  static int GetPlayerExp() { return Kept<int>("player_exp"); }
  static std::string GetListSongPPCached(Id player, Id missing);
  static std::string GetListSongPPCachedOrEmpty(Id player) { return GetListSongPPCached(player, ""); }
  static void SetListSongPPCached(Id player, Id json);  // empty: they are forgotten
  static std::vector<std::string> GetUnlockedFrameIds();
  static bool IsAvatarIdUnlocked(Id avatar);
  static void SetAvatarIdStatus(Id avatar, int value);
  static bool GetSongOption(GameMode mode, Id option);
  static void SetSongOption(GameMode mode, Id option, int value);
  static std::string MakeCharacterUnlockKey(Id list, Id character) {
    return Key(list, "UnlockCharacter", character);
  }

  // ---- which songs are open, and how many ads have been watched for others ----
  static bool IsSongUnlocked(GameMode mode, Id song);
  static bool IsSongUnlockedForSong(GameMode mode, const SongEntry& song);  // knows whether it has a price
  static void SetSongUnlocked(GameMode mode, Id song, int value);
  static int GetAdsSongWatched(GameMode mode, Id song);
  static void SetAdsSongWatched(GameMode mode, Id song, int count);
  // The character test counts for each character on its own.
  static bool IsCharacterTestSongUnlocked(Id song, Id character);
  static void SetCharacterTestSongUnlocked(Id song, Id character, int value);
  static int GetCharacterTestAdsSongWatched(Id song, Id character);
  static void SetCharacterTestAdsSongWatched(Id song, Id character, int count);

  // ---- scores ----
  static int GetHighScore(GameMode mode, Id song);
  static bool SetHighScore(GameMode mode, Id song, int score);  // false: it is none
  static bool IsHighScorePosted(GameMode mode, Id song, int score);
  static void SetHighScorePosted(GameMode mode, Id song, int score);
  static int GetRating(Id song, Difficulty difficulty, GameMode mode);
  static bool SetRating(Id song, Difficulty difficulty, int rating, GameMode mode);  // false: no better one

  // How older versions named a mode's song in their keys. Their values still count.
  static std::string MakeModeSongKey(GameMode mode, Id song);
  static std::string MakeOldHighScoreKey(GameMode mode, Id song);

  // ---- dates. What comes once a day has a DayMark (core/time/day_mark.h) ----
  static DateTime GetLastTimeUseItem(Id item);  // the earliest one where nothing can be read
  static void SetLastTimeUseItem(Id item, DateTime time);
  static Ticks GetDebugOffsetTime();
  static void SetDebugOffsetTime(Id ticks);

  // ---- colours of a note skin, in one of several slots; none: the one that the player has chosen ----
  static Color GetNoteColor(Id skin, std::optional<int> slot = {});
  static void SetNoteColor(Id skin, const Color& color, std::optional<int> slot = {});
  static std::array<std::string, 3> GetNoteColorKeys(Id name);
  static float GetNoteColorChangingCycleTime() { return Kept<float>("NOTE-Color-Changing-Cycle-Time", 5); }

  // ---- what developers enter in the settings: it is kept, but the game goes by its configuration ----
  static bool IsEnableRemoteConfig() { return true; }
  static void SetEnableRemoteConfig(int value) { Keep("is_enable_remote_config", value); }
  static bool IsEnableRemoteConfigLoadSongData() { return true; }
  static void SetEnableRemoteConfigLoadSongData(int value) {
    Keep("IsEnableRemoteConfig_ENABLE_TO_LOAD_SONG_DATA", value);
  }
  static bool IsEnableRemoteConfigCharacterCloudUrl() { return true; }
  static void SetEnableRemoteConfigCharacterCloudUrl(int value) {
    Keep("IsEnableRemoteConfig_CHARACTER_CLOUD_URL", value);
  }
  static std::string GetDebugSongDataUrl() { return ""; }
  static std::string GetDebugSongDataBackupUrl() { return ""; }
  static void SetDebugSongDataUrl(Id address) { Keep("DEBUG_SONGDATAURL", address); }
  static std::string GetDebugCharacterCloudUrl() { return ""; }
  static void SetDebugCharacterCloudUrl(Id address) { Keep("DEBUG_CHARACTER_CLOUD_URL", address); }

  static bool IsSameAppVersionAsLastRun();  // and remembers this one
};

}  // namespace quorvel
