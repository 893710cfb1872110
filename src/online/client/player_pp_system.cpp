/*
 * Works out what a song is worth and keeps two records for each table: a short list of the best
 * songs, as long as TOP_PP_EACH_PLAYER allows, and a file with the best result of each counted
 * song. Report feeds both. It offers the song to the short list first, posts it if it was taken,
 * then merges it into the file, and for an event stores the new weighted total. KeepBest is the
 * rule beneath both records: the points of a known song only rise.
 */
#include "online/client/player_pp_system.h"

#include <algorithm>
#include <cmath>

#include "core/modes.h"
#include "core/servers/application_client.h"
#include "core/values/binary_file_store.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"

namespace quorvel {

// ---- one song ----

int PlayerPPSystem::CalculatePP(float accuracy, int maxPP) const {
  // Without notes the combo share is 0, which avoids a division by zero. Three quarters of the
  // worth hang on accuracy alone, the last one on the combo: with maxPP 200, accuracy 90 and a
  // combo of 50 out of 100 notes it is 180 * 0.875 = 157.5, rounded up to 158.
  const float combo = playerNoteCount < 1 ? 0 : float(maxCombo) / float(playerNoteCount);
  return int(std::ceil(float(maxPP) * accuracy / 100 * (0.75f + 0.25f * combo)));
}

// A song of fewer than two notes has no gaps, and is worth nothing.
int PlayerPPSystem::CombineSongFactors(float lengthSeconds, float maxSpeedRate, int constant,
                                       float averageGap, int bonus) {
  const float sum = lengthSeconds / 60 + maxSpeedRate + float(constant) + 1 / averageGap + float(bonus);
  // A gap of 0 makes the sum infinite, and converting that to int would be undefined, hence the
  // test. 120 seconds, rate 2, constant 3, gap 0.5 and no bonus give 2 + 2 + 3 + 2 = 9, so 90.
  return std::isfinite(sum) ? int(std::ceil(sum * 10)) : 0;
}

float PlayerPPSystem::GetMaxPPRatio(Difficulty difficulty) {
  switch (difficulty) {
    case Difficulty::easy: return GameConfig.MAX_PP_RATIO_EASY;
    case Difficulty::hard: return GameConfig.MAX_PP_RATIO_HARD;
    case Difficulty::hell: return GameConfig.MAX_PP_RATIO_HELL;
    default: return GameConfig.MAX_PP_RATIO_NORMAL;
  }
}

bool PlayerPPSystem::IsPPGameMode(GameMode mode) { return Of(mode).hasRanking; }

bool PlayerPPSystem::IsPPRankingEnabled() {
  return GameConfig.PP_RANKING_ENABLE >= 1 && GameConfig.IS_CALL_API_REQUEST >= 1 &&
         MainStorage::IsEnableMechanism();
}

void PlayerPPSystem::Report(const std::string& table, const CountedSong& song) {
  // Holds its own copy of the table's name, as the answer may come after Report has returned. The
  // total is worked out only then, from the list as it is at that time.
  auto postTotal = [table](auto&) {
    ApplicationClient::LeaderboardClient().PostTotalPP({table, GetWeightedTotalPP(table)});
  };
  // The test also stores the song, so it must come before the weighted total below is read.
  if (IsNewTopPP(table, song.songId, song.pp))
    ApplicationClient::LeaderboardClient().PostPlayerPP(
        {table, song.songId, song.pp, song.maxPP, song.difficulty, song.speed}, postTotal);
  SaveSongPP(table, song.songId, song.pp);
  const bool isOfEvent = table != GameConfig.PP_RANKING_TABLE_KEY;
  if (isOfEvent) PlayerData::SetEventPoint(table, GetWeightedTotalPP(table));
}

// ---- those that count ----

bool ListPlayerPPData::KeepBest(const std::string& songId, int pp) {
  auto known = std::ranges::find(listPlayerPP, songId, &PlayerPPData::songId);
  if (known == listPlayerPP.end()) {
    listPlayerPP.emplace_back().songId = songId;
    // Adding an element may move the whole vector, so the iterator is taken anew.
    known = listPlayerPP.end() - 1;
  } else if (known->pp >= pp) {
    // Equal points are no improvement either; callers use this to skip saving.
    return false;
  }
  known->pp = pp;
  return true;
}

std::optional<PlayerPPData> ListPlayerPPData::GetBest() const {
  auto best = std::ranges::max_element(listPlayerPP, {}, &PlayerPPData::pp);
  return best == listPlayerPP.end() ? std::nullopt : std::optional(*best);
}

// A negative setting counts as 0; cast directly it would become a huge number of places.
static std::size_t Places() { return std::size_t(std::max(0, GameConfig.TOP_PP_EACH_PLAYER)); }

ListPlayerPPData PlayerPPSystem::LoadTopPPList(const std::string& table) {
  return KeptRecord<ListPlayerPPData>(Key("listPlayerPP_", table));
}

// A new song takes the place of the weakest one, once all places are taken.
static bool MakeRoom(std::vector<PlayerPPData>& songs, const std::string& songId, int pp) {
  // A known song needs no further place; whether it has improved is left to KeepBest.
  const bool isKnown = std::ranges::find(songs, songId, &PlayerPPData::songId) != songs.end();
  if (isKnown || songs.size() < Places()) return true;
  auto weakest = std::ranges::min_element(songs, {}, &PlayerPPData::pp);
  // A tie does not push anyone out: with three places taken by 50, 40 and 30, a song of 30 is
  // refused and one of 31 replaces the last.
  if (weakest == songs.end() || weakest->pp >= pp) return false;
  songs.erase(weakest);
  return true;
}

bool PlayerPPSystem::IsNewTopPP(const std::string& table, const std::string& songId, int pp) {
  ListPlayerPPData top = LoadTopPPList(table);
  auto& songs = top.listPlayerPP;
  // Works on a loaded copy, so a refusal at any of these steps leaves the stored list as it was.
  if (pp < 1 || !MakeRoom(songs, songId, pp) || !top.KeepBest(songId, pp)) return false;
  // GetWeightedTotalPP weighs by position and needs the best song first.
  std::ranges::stable_sort(songs, std::greater(), &PlayerPPData::pp);
  PlayerData::SetListPlayerPP(table, ToJson(top));
  return true;
}

// This is a division of whole numbers: 20 places give a step of 5 percent, 30 places a step of 3.
float PlayerPPSystem::GetRankWeightStep() { return Places() == 0 ? 0 : float(100 / Places()); }

int PlayerPPSystem::GetWeightedTotalPP(const std::string& table) {
  const auto songs = LoadTopPPList(table).listPlayerPP;
  int total = 0;
  // With 20 places, songs of 200 and 100 count 100 and 95 percent: 200 + 95 = 295. A stored list
  // that is longer than the present number of places counts only up to that number.
  for (std::size_t i = 0; i < std::min(Places(), songs.size()); ++i)
    total += int(std::ceil((100 - GetRankWeightStep() * float(i)) * float(songs[i].pp) / 100));
  return total;
}

// ---- all of them ----

static std::string FileOf(const std::string& table) { return table + "_AllSongPP"; }

ListPlayerPPData PlayerPPSystem::LoadSongPPList(const std::string& table) {
  return BinaryFileStore::Load<ListPlayerPPData>(FileOf(table)).value_or(ListPlayerPPData());
}

void PlayerPPSystem::SaveSongPP(const std::string& table, const std::string& songId, int pp) {
  ListPlayerPPData song;
  song.KeepBest(songId, pp);
  SaveSongPPList(table, song);
}

void PlayerPPSystem::SaveSongPPList(const std::string& table, const ListPlayerPPData& songs) {
  ListPlayerPPData all = LoadSongPPList(table);
  bool isBetter = false;
  // The operator |= does not stop early as || would, so the songs after the first improvement are
  // merged too.
  for (auto& song : songs.listPlayerPP) isBetter |= all.KeepBest(song.songId, song.pp);
  if (isBetter) BinaryFileStore::Save(all, FileOf(table));
}

int PlayerPPSystem::GetTotalPP(const std::string& table) {
  int total = 0;
  for (auto& song : LoadSongPPList(table).listPlayerPP) total += song.pp;
  return total;
}

std::optional<PlayerPPData> PlayerPPSystem::GetBestSongPP(const std::string& table) {
  return LoadSongPPList(table).GetBest();
}

}  // namespace quorvel
