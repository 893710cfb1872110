// What the song lists remember beside the player's data.
#pragma once
#include "core/values/game_config.h"
#include "core/values/kept_values.h"

namespace engine {
class JsonValue;
}

namespace quorvel {

class GameStatic {
 public:
  static inline bool IsButtonBlinking = false;  // some button is: until it is done no other may

  // How older versions named songs in the keys of these modes.
  static std::string MakeKeyForTilesHopMode(Id song) { return "-2vimmer" + song; }
  static std::string MakeKeyForShottingGameMode(Id song) { return "shotting-" + song; }
  static std::string MakeKeyForCharacterTestMode(Id song, Id character) {
    return "ctest-" + character + "-" + song;
  }
  static std::string MakeKeyForTwoVimmerMode(Id song) { return song + "-2vimmer"; }

  // ---- songs that were opened ----
  static int getTotalNumberSongUnlock() { return Kept<int>("total_number_song_unlock"); }
  static void setTotalNumberSongUnlock(int value) { Keep("total_number_song_unlock", value); }
  static void countTotalNumberSongUnlock() { setTotalNumberSongUnlock(getTotalNumberSongUnlock() + 1); }
  static std::vector<std::string> getListLastSongsUnlock();
  static void setListLastSongsUnlock(Id songs) { Keep("last_songs_unlock", songs); }
  static void setLastSongsUnlock(Id song);  // the oldest one makes room

  // ---- what earlier versions noted down. It stays readable; nothing in this one writes it by itself ----
  static int getHighScoreStar(Id song) { return Kept<int>("high_score_star_" + song); }
  static JsonValue getSongInfo(Id song);  // none: nothing is known of it
  static void setSongInfo(Id song, Id json) { Keep("song_info_" + song, json); }
  static std::string getSongName(Id song) { return Kept<std::string>("song_name_" + song); }
  static void setSongName(Id song, Id name) { Keep("song_name_" + song, name); }
  static std::string getSingerName(Id song) { return Kept<std::string>("singer_name_" + song); }
  static void setSingerName(Id song, Id name) { Keep("singer_name_" + song, name); }
  static std::string getListSongsExtra() { return Kept<std::string>("list_song_extra_id"); }
  static void setListSongsExtra(Id songs) { Keep("list_song_extra_id", songs); }
  static void addSongExtra(Id song);
  static void SetRecentAddNewSongsFlag(int value) { Keep("recent_add_new_songs", value); }
  static bool isSetupStatusListSong(int version) { return Kept<int>("setup_song_data_version") >= version; }
  static void setupStatusListSong(int version) { Keep("setup_song_data_version", version); }
  static bool isBanned() { return Kept<int>("is_banned") == 1; }
  static void setBannedStatus(int value) { Keep("is_banned", value); }
  static bool isClickAdsID(Id ad) { return Kept<int>("click_ads_" + ad) != 0; }
  static void setClickAdsID(Id ad, int value) { Keep("click_ads_" + ad, value); }

  static void openStore();  // at the page of this game

  // Their work is done elsewhere: by the catalogue, and by the boards.
  static void addListSongExtends(Id) {}
  static void postScore(int /*score*/, int /*value*/) {}
};

}  // namespace quorvel
