// What songs and weeks ask of services elsewhere in the game. Each service puts its answers here when the
// game starts; until then the simplest true thing holds.
#pragma once
#include "catalogue/song.h"
#include "engine/objects/object.h"

namespace quorvel {

struct Neighbours {
  using Then = Song::Then;

  // ---- downloads ----
  static inline std::function<void(Then onSuccess, Then onFailed)> DownloadSelectedCharacters =
      [](Then onSuccess, Then) { onSuccess(); };  // those that everybody has
  static inline std::function<int(const char* key, int otherwise)> GetRemoteInt =
      [](const char*, int otherwise) { return otherwise; };

  // ---- screens ----
  static inline std::vector<std::string> defaultUnlockSongIds;  // of which the player may sing both sides
  // Pages behind the last week.
  static inline std::function<int()> WeekBanners = [] { return 0; };
  // Of a stage whose week has just been shown, if weeks are still being chosen.
  static inline std::function<void(Object& stage)> PlayWeekMusic = [](Object&) {};
  // Mode selection starts with its first screen again.
  static inline std::function<void()> ForgetModeScreen = [] {};
  // They have just been paid.
  static inline std::function<void(int coins)> ShowCoins = [](int) {};

  // ---- play ----
  // If a song is being sung: the present one has changed.
  static inline std::function<void()> ReloadPlayScene = [] {};
  // That the battle has agreed on; empty: none yet.
  static inline std::function<std::string()> BattleSongId = [] { return std::string(); };
  // Tells the song's leaderboard of a new best score, and whether that arrived.
  static inline std::function<void(const Song&, GameMode, int score, Then onPosted)> PostSongScore =
      [](const Song&, GameMode, int, Then) {};
  // The same for the board of an event.
  static inline std::function<void(const std::string& eventId, int value, int rankReward)> PostEventScore =
      [](const std::string&, int, int) {};
};

}  // namespace quorvel
