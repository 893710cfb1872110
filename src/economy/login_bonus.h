// A calendar of gifts. Each day on which the player comes by opens the next one; who stays away misses none.
//
//   if (bonus.HasRewardToClaim()) received = bonus.Claim(day);
#pragma once
#include "economy/reward_system.h"

namespace quorvel {

struct LoginBonusDayMaster : Record {
  static constexpr bool isWhole = true;  // nobody comes by for an empty box
  int day = 0;                           // from 1
  std::string dayText;                   // empty: "Day 5"
  std::vector<RewardData> rewards;
  Icon iconReward;
  FIELDS(LoginBonusDayMaster, Record, day, dayText, rewards, iconReward)
};

struct LoginBonusMaster : Record {
  std::string id;
  std::vector<LoginBonusDayMaster> days;
  std::string startTime, endTime;  // empty: it always runs on that side

  void CountToday() const;  // the player has come by, perhaps not for the first time today
  int GetLoginDay() const;
  bool IsClaimed(const LoginBonusDayMaster& day) const;
  bool IsOpen(const LoginBonusDayMaster& day) const;  // it can be claimed, now or later
  bool HasRewardToClaim() const;
  bool IsEmptied() const;                                       // all of it is claimed
  ReceivedRewards Claim(const LoginBonusDayMaster& day) const;  // booked, once

  FIELDS(LoginBonusMaster, Record, id, days, startTime, endTime)
};

struct LoginBonusCollection : Asset, Record {
  static constexpr const char* path = "gifts/LoginBonusCollection";

  std::vector<LoginBonusMaster> listLoginBonusMasters;
  std::vector<LoginBonusMaster> GetActiveLoginBonuses() const;  // the first one counts
  // The one that runs now, if the game has any. Once it is emptied it begins again, as a calendar of its own.
  static std::optional<LoginBonusMaster> Current();
  FIELDS(LoginBonusCollection, Record, listLoginBonusMasters)
};

}  // namespace quorvel
