/*
 * Tracks how far the player has come in a calendar of daily gifts and hands out the gifts of days
 * already reached. CountToday raises a login count kept in PlayerData under the calendar's id;
 * IsOpen, on which Claim relies, compares a day with that count and with the claim marks under the
 * same id. Current picks the first running calendar and, once it is used up, gives its copy a new
 * id so that both start afresh.
 */
#include "economy/login_bonus.h"

#include <algorithm>

#include "content/reward_type.h"
#include "core/data/data_asset.h"
#include "core/data/data_check.h"
#include "core/time/day_mark.h"
#include "core/time/time_window.h"
#include "core/values/player_data.h"
#include "engine/objects/unique_name.h"

namespace quorvel {

static const DataFiles<LoginBonusCollection> calendars(LoginBonusCollection::path);
static const UniqueName names(&LoginBonusMaster::Class, "id");

static const DataRule<LoginBonusMaster> windows([](const LoginBonusMaster& bonus) -> std::string {
  // Days must be numbered 1, 2, 3 in list order: days 1, 2, 4 are reported as day 3 missing at
  // days[2].
  for (std::size_t i = 0; i < bonus.days.size(); ++i)
    if (bonus.days[i].day != int(i) + 1)
      return "days[" + std::to_string(i) + "]: day " + std::to_string(i + 1) + " is missing";
  for (std::size_t i = 0; i < bonus.days.size(); ++i)
    if (bonus.days[i].rewards.empty()) return "days[" + std::to_string(i) + "]: it needs rewards";
  return FaultOfWindow(bonus);
});

void LoginBonusMaster::CountToday() const {
  if (DayMark::login.IsPast()) PlayerData::SetLoginDay(id, GetLoginDay() + 1);
}

int LoginBonusMaster::GetLoginDay() const { return PlayerData::GetLoginDay(id); }

bool LoginBonusMaster::IsClaimed(const LoginBonusDayMaster& day) const {
  return PlayerData::IsLoginBonusRewardClaimed(id, day.day);
}

bool LoginBonusMaster::IsOpen(const LoginBonusDayMaster& day) const {
  return day.day <= GetLoginDay() && !IsClaimed(day);
}

bool LoginBonusMaster::HasRewardToClaim() const {
  return std::ranges::any_of(days, [this](auto& day) { return IsOpen(day); });
}

ReceivedRewards LoginBonusMaster::Claim(const LoginBonusDayMaster& day) const {
  if (!IsOpen(day)) return {};
  // Marked before the rewards are booked, so a second call for this day finds it claimed and
  // returns an empty list.
  PlayerData::SetLoginBonusRewardClaimed(id, day.day, 1);
  return RewardSystem::HandleReceivedRewards(day.rewards);
}

bool LoginBonusMaster::IsEmptied() const {
  // all_of is true for an empty list; without the first test a calendar with no days would keep
  // the loop in Current going forever.
  return !days.empty() && std::ranges::all_of(days, [this](auto& day) { return IsClaimed(day); });
}

std::vector<LoginBonusMaster> LoginBonusCollection::GetActiveLoginBonuses() const {
  return OpenNow(listLoginBonusMasters);
}

std::optional<LoginBonusMaster> LoginBonusCollection::Current() {
  if (GameConfig.IS_LOGIN_BONUS_ENABLED < 1 || !Assets::Has(std::string(path) + ".json")) return {};
  const auto running = Assets::Load<LoginBonusCollection>(path)->GetActiveLoginBonuses();
  if (running.empty()) return {};
  LoginBonusMaster current = running.front();
  // A calendar called spring goes on as spring-2, then spring-3, until one has unclaimed days.
  for (int round = 2; current.IsEmptied(); ++round) current.id = Key(running.front().id, "-", round);
  return current;
}

}  // namespace quorvel
