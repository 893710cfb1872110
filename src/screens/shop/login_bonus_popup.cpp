/*
 * Shows the calendar of login gifts and counts the days on which the player comes. The controller
 * counts today, opens the calendar when a gift waits, and then watches for a change of date. When
 * one comes it counts the new day first and fires `dayBegan`, on which an open popup builds itself
 * anew. The popup holds its own `bonus`, and each item asks that for its state.
 */
#include "screens/shop/login_bonus_popup.h"

#include <algorithm>

#include "core/texts/text_translator.h"
#include "core/time/day_mark.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "ui/money/reward_received_popup.h"
#include "ui/scenes/menu_queue.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(LoginBonusItem)
REGISTER(LoginBonusPopup, Claim)
REGISTER(LoginBonusController)

// ---- a day ----

void LoginBonusItem::Init(const LoginBonusMaster& bonus, const LoginBonusDayMaster& day) {
  dayMaster = day;
  txtDay->SetText(day.dayText.empty() ? Translated("DAY {0}", day.day) : Translated(day.dayText));
  // A day without rewards falls back to an empty one, so the lines below need no case of their
  // own.
  const RewardData first = day.rewards.empty() ? RewardData() : day.rewards.front();
  iconReward->picture = (day.iconReward ? day.iconReward : first.icon).Picture();
  txtNum->SetText(first.num > 1 ? "x" + std::to_string(first.num) : "");
  Refresh(bonus);
}

void LoginBonusItem::Refresh(const LoginBonusMaster& bonus) {
  const bool isClaimed = bonus.IsClaimed(dayMaster);
  iconRewardClaimed->SetActive(isClaimed);
  // Claimed is tested before open, so a day that has been taken shows as taken whatever IsOpen
  // says.
  iconDay->picture = isClaimed ? claimed : bonus.IsOpen(dayMaster) ? open : toCome;
}

// ---- all of them ----

void LoginBonusPopup::Enabled() {
  LoginBonusController::dayBegan.Add(*this, [this] { Show(""); });
}

void LoginBonusPopup::Show(const std::string&) {
  const auto current = LoginBonusCollection::Current();
  if (!current) return Close();
  bonus = *current;
  // The old items go before new ones are made, as Show also runs on a calendar that is already
  // filled.
  for (auto& day : days) day->Owner().DestroyNow();
  days.clear();
  for (auto& day : bonus.days) {
    LoginBonusItem& item = *Object::Copy(*itemPrefab, container.Get()).Get<LoginBonusItem>();
    item.Init(bonus, day);
    days.push_back(item);
  }
  loginDayTxt->SetText(Translated("Login Day: {0}", bonus.GetLoginDay()));
  Refresh();
}

void LoginBonusPopup::Refresh() { btnClaim->SetActive(bonus.HasRewardToClaim()); }

void LoginBonusPopup::Claim() {
  // One press takes one day, the first open one in the order of the calendar. With none open,
  // nothing happens.
  const auto next = std::ranges::find_if(days, [this](auto& item) { return bonus.IsOpen(item->Day()); });
  if (next == days.end()) return;
  LoginBonusItem& item = **next;
  const ReceivedRewards received = bonus.Claim(item.Day());
  // Must follow bonus.Claim, because the item and the button both ask `bonus` what is left.
  item.Refresh(bonus);
  PunchScale(item, {0.15f, 0.15f}, 0.4f);
  Refresh();
  RewardReceivedPopup::Instance().Show(received);
  if (!bonus.HasRewardToClaim()) keeper->Cheer(Translated("Come back tomorrow, my bag is never empty!"));
}

// ---- the way there ----

static void CountToday() {
  if (const auto bonus = LoginBonusCollection::Current()) bonus->CountToday();
  DayMark::login.SetToday();
}

void LoginBonusController::Started() {
  // Counted before anything is asked of the bonus, so that today's gift is already included.
  CountToday();
  const auto bonus = LoginBonusCollection::Current();
  button->SetActive(bool(bonus));
  if (!bonus) return;
  Screens::changed.Add(*this, [this] { UpdateInfo(); });  // the gifts are taken on a screen of their own
  UpdateInfo();
  constexpr int lessons = 1;  // whoever skips it wants to sing, not to unpack
  // One song is not enough: a count of 1 gives false, 2 gives true.
  const bool hasSung = PlayerData::GetNumberTimePlaySong() > lessons;
  // The exchange stands last on purpose: the flag is set only if the calendar really opens, so a
  // start without a gift does not use up the one showing.
  if (!hasSung || !bonus->HasRewardToClaim() || std::exchange(PlayerData::LoginBonusShownThisSession, true))
    return;
  MenuQueue::Instance().OpenScreen("login-bonus");
}

// Many players never close a game: they come back to the menu that they left yesterday.
void LoginBonusController::Enabled() { Run(WaitForTomorrow()); }
Routine LoginBonusController::WaitForTomorrow() {
  while (true) {
    co_await RealSeconds(0.5f);
    // CountToday sets the mark to today, which ends this state, so a new day is handled once.
    if (!DayMark::login.IsPast()) continue;
    CountToday();
    UpdateInfo();
    dayBegan();
  }
}

// Asks for the current bonus each time, as it may have changed or ended since Started.
void LoginBonusController::UpdateInfo() {
  const auto bonus = LoginBonusCollection::Current();
  mark->SetActive(bonus && bonus->HasRewardToClaim());
}

}  // namespace quorvel
