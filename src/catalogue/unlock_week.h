// What the weeks of battles cost: the application server's table, and a row of it.
#pragma once
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

struct UnlockWeek : Record {
  int number = 0;
  int trophy = 0;  // that open the week
  int coin = 0;    // that open it at once
  FIELDS(UnlockWeek, Record, number, trophy, coin)
};

struct UnlockWeekCollection : Record {
  std::vector<UnlockWeek> unlockWeeks;

  int GetCoinForWeek(int week) const;  // throws for a week that is not in the table

  // The rows of the weeks that the game has. Weeks that are newer than the table go on as it does.
  UnlockWeekCollection For(const std::vector<int>& weeks) const;

  FIELDS(UnlockWeekCollection, Record, unlockWeeks)
};

}  // namespace quorvel
