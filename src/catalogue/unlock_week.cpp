/*
 * Looks up the coin price of a week, and fits the table to a list of weeks by dropping rows above
 * the highest of them and adding rows for weeks beyond the table's last.
 */
#include "catalogue/unlock_week.h"

#include <algorithm>
#include <stdexcept>

namespace quorvel {

int UnlockWeekCollection::GetCoinForWeek(int week) const {
  auto found = std::ranges::find(unlockWeeks, week, &UnlockWeek::number);
  if (found == unlockWeeks.end()) throw std::out_of_range("no price for week " + std::to_string(week));
  return found->coin;
}

UnlockWeekCollection UnlockWeekCollection::For(const std::vector<int>& weeks) const {
  constexpr int trophiesAWeek = 100, coinsAWeek = 50;
  UnlockWeekCollection all;
  if (weeks.empty()) return all;

  UnlockWeek highest;
  for (auto& row : unlockWeeks) {
    if (row.number > std::ranges::max(weeks)) continue;
    all.unlockWeeks.push_back(row);
    // Each maximum is taken by itself, so the rows need no order and the three may come from
    // different rows.
    highest.number = std::max(highest.number, row.number);
    highest.trophy = std::max(highest.trophy, row.trophy);
    highest.coin = std::max(highest.coin, row.coin);
  }
  for (int week : weeks) {
    // If the table ends at week 8 with 700 trophies and 350 coins, week 10 is 2 later and gets 900
    // trophies and 450 coins.
    int later = week - highest.number;
    if (later <= 0) continue;
    UnlockWeek row;
    row.number = week;
    row.trophy = highest.trophy + later * trophiesAWeek;
    row.coin = highest.coin + later * coinsAWeek;
    all.unlockWeeks.push_back(row);
  }
  std::ranges::stable_sort(all.unlockWeeks, {}, &UnlockWeek::number);
  return all;
}

}  // namespace quorvel
