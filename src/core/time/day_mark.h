// The day on which something last came that comes once a day: a gift, a fresh count of ads.
//
//   if (!DayMark::login.IsPast()) return;
//   Give(gift);
//   DayMark::login.SetToday();  // in the same frame, so that nobody gets it twice
#pragma once
#include "core/date_time.h"

namespace quorvel {

class DayMark {
 public:
  // Also before the first time. A day that lies ahead was stored while a clock was wrong: it becomes today.
  // No day counts twice, though a clock comes to it again.
  bool IsPast() const;
  void SetToday() const;
  void SetOn(DateTime day) const;  // on which it was asked for, where an answer takes its time

  static const DayMark login, loginReward, coinAds, adAccumulate, dailyPacks;

 private:
  constexpr explicit DayMark(const char* key) : key_(key) {}
  const char* key_;
};

inline constexpr DayMark DayMark::login{"last-time-login"},
    DayMark::loginReward{"LastCollectedLoginRewardKey"}, DayMark::coinAds{"lastTimeGetMoreCoin"},
    DayMark::adAccumulate{"LastTimeLoginAdAccumulate"}, DayMark::dailyPacks{"LastDailyPacksResetDate"};

}  // namespace quorvel
