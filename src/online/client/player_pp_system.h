// Performance points: what one play of a song is worth, by its length, speed and density, the difficulty, the
// accuracy and the longest combo. Every ranking keeps the player's best songs.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/difficulty.h"

namespace quorvel {

enum class GameMode;

struct PlayerPPData : Record {
  std::string songId;
  int pp = 0;
  FIELDS(PlayerPPData, Record, songId, pp)
};
struct ListPlayerPPData : Record {
  std::vector<PlayerPPData> listPlayerPP;

  bool KeepBest(const std::string& songId, int pp);  // false: the song has as many
  std::optional<PlayerPPData> GetBest() const;       // the first of several; none of no songs
  FIELDS(ListPlayerPPData, Record, listPlayerPP)
};

struct CountedSong {  // once it was sung
  std::string songId;
  int pp = 0, maxPP = 0;
  Difficulty difficulty = Difficulty::normal;
  float speed = 1;
};

class PlayerPPSystem {
 public:
  // ---- of the song that is sung ----
  int playerNoteCount = 0;
  int maxCombo = 0;
  int CalculatePP(float accuracy, int maxPP) const;

  // ---- what a song can bring at best ----
  static int CombineSongFactors(float lengthSeconds, float maxSpeedRate, int constant, float averageGap,
                                int bonus);
  static float GetMaxPPRatio(Difficulty difficulty);

  static bool IsPPRankingEnabled();
  static bool IsPPGameMode(GameMode mode);

  // Counts a song in a ranking, or in the event that has this id. The server hears of those that add
  // something.
  static void Report(const std::string& table, const CountedSong& song);

  // ---- the songs that count in a ranking; the best one first ----
  static bool IsNewTopPP(const std::string& table, const std::string& songId, int pp);  // and takes it in
  static ListPlayerPPData LoadTopPPList(const std::string& table);
  static float GetRankWeightStep();                         // percent
  static int GetWeightedTotalPP(const std::string& table);  // the first counts whole, each next one less

  // ---- the best of every song that was ever counted there ----
  static void SaveSongPP(const std::string& table, const std::string& songId, int pp);
  static void SaveSongPPList(const std::string& table,
                             const ListPlayerPPData& songs);  // where they are better
  static ListPlayerPPData LoadSongPPList(const std::string& table);
  static int GetTotalPP(const std::string& table);
  static std::optional<PlayerPPData> GetBestSongPP(const std::string& table);
};

}  // namespace quorvel
