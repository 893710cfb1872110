/*
 * Sorts the catalogue's songs and writes prices and week numbers into them. The lists hold shared
 * pointers, so InModOrder and Newest return new lists of the same songs, while SetPrices and
 * NumberWeeks change the songs themselves. Both of these go by place in the list, so the order
 * must be settled before they run.
 */
#include "catalogue/song_order.h"

#include <algorithm>
#include <unordered_set>

#include "core/id_list.h"
#include "core/values/game_config.h"

namespace quorvel {

SongPtrs InModOrder(const SongPtrs& songs, const std::string& mods) {
  if (mods.empty()) return songs;
  SongPtrs ordered;
  std::unordered_set<SongPtr> taken;
  // Each mod must come once here, as this loop does not ask whether a song is taken.
  for (auto& mod : EachOnce(SplitIds(mods)))
    for (auto& song : songs) {
      if (song->ModOrWeekId() != mod) continue;
      ordered.push_back(song);
      taken.insert(song);
    }
  for (auto& song : songs)
    if (!taken.contains(song)) ordered.push_back(song);
  return ordered;
}

static int PriceAt(std::size_t place, std::size_t step) {
  std::int64_t raise = GameConfig.NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK;
  // With a base of 100, a raise of 10 and a step of 5, place 5 costs 100, place 10 costs 110 and
  // place 15 costs 120. A place below the step would wrap round, as both are unsigned.
  std::int64_t price =
      GameConfig.NUM_COIN_UNLOCK_EACH_SONG + raise * std::int64_t(place - step) / std::int64_t(step);
  std::int64_t most = GameConfig.MAX_COIN_NEED_TO_UNLOCK_SONG;
  return int(std::min(price, most < 1 ? 99'999'999 : most));
}

// Again when what is sold for coins has changed from afar.
void SetPrices(const SongPtrs& songs) {
  const int step = GameConfig.NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN;
  const bool areSold = GameConfig.IS_COIN_SYSTEM_ENABLED >= 1 && step >= 1;
  for (std::size_t place = 0; place < songs.size(); ++place) {
    Song& song = *songs[place];
    const bool mayCost = areSold && place > 0, hadPrice = song.NumCoinUnlockRuntime > 0;
    if (!mayCost && !hadPrice) continue;  // it stays as the catalogue has it
    const bool hasPrice = mayCost && place % std::size_t(step) == 0;
    song.unlockType = hasPrice ? SongUnlockType::BY_COIN : SongUnlockType::BY_ADS;
    song.NumCoinUnlockRuntime.reset();
    if (hasPrice) song.NumCoinUnlockRuntime = PriceAt(place, std::size_t(step));
  }
}

void NumberWeeks(const SongPtrs& songs) {
  int week = 0;
  const Song* previous = nullptr;
  for (auto& song : songs) {
    // Only neighbours are compared: the ids a, a, b, a give 0, 0, 1, 2.
    if (previous && previous->weekId != song->weekId) ++week;
    song->week = week;
    previous = song.get();
  }
}

SongPtrs Newest(const SongPtrs& songs, int count) {
  std::vector<std::pair<DateTime, SongPtr>> dated;
  for (auto& song : songs) dated.emplace_back(song->CreatedDate(), song);
  std::ranges::stable_sort(dated, std::greater(), &std::pair<DateTime, SongPtr>::first);

  SongPtrs newest;
  for (auto& [date, song] : dated)
    if (std::ssize(newest) < count) newest.push_back(song);
  return newest;
}

}  // namespace quorvel
