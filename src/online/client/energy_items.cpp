/*
 * Refills energy items by the clock: each whole interval since a stored moment earns one, up to
 * the item's maximum. CountRefilledItems works out what is due, CheckAndRefillItem pays it out and
 * moves the stored moment on, and UseItem settles this where needed before it takes its price. A
 * routine for each item repeats the check every second and tells the listeners until the item is
 * full. Payout and stored moment must change together, or the same time would be paid twice.
 */
#include "core/debug_log.h"
#include "core/time/time_helper.h"
#include "economy/wallet.h"
#include "online/client/player_info_controller.h"

namespace quorvel {

using std::chrono::seconds;

// From when the next refills count. A moment that cannot be true, since a clock was wrong, begins anew.
static DateTime SanitizeLastTimeUseItem(DateTime stored, DateTime now) {
  const char* pattern = "yyyy-MM-dd HH:mm:ss";
  if (stored == DateTime() || stored > now) {
    DebugLog::LogWarning("Invalid lastTimeUseItem detected: ", stored.Text(pattern),
                         ", using current time: ", now.Text(pattern));
    return now;
  }
  if (now - stored > std::chrono::days(365)) {
    DebugLog::LogWarning("lastTimeUseItem too old: ", stored.Text(pattern),
                         ", resetting to current time: ", now.Text(pattern));
    return now;
  }
  return stored;
}

struct Refills {
  DateTime since;
  int due = 0;
};

static Refills CountRefilledItems(const ItemMaster& item, int count) {
  constexpr std::int64_t mostAtOnce = 1000;
  const int interval = PlayerInfoController::GetTimeRefillEnergyItem();
  const int missing = PlayerInfoController::GetMaxNum(item) - count;
  const DateTime now = TimeHelper::GetNow();
  const DateTime since = SanitizeLastTimeUseItem(PlayerData::GetLastTimeUseItem(item.id), now);
  // Nothing is due when nothing is missing. An interval below 1 also ends here, which keeps the
  // division below from dividing by zero.
  if (interval < 1 || missing < 1) return {since};
  // Only whole intervals count: 1500 seconds at an interval of 600 give 2, even if 3 are missing.
  // The minimum is taken in 64 bits, so the result fits an int however long the wait was.
  return {since, int(std::min({(now - since) / seconds(interval), std::int64_t(missing), mostAtOnce}))};
}

void PlayerInfoController::CheckAndRefillItem(const ItemMaster& item) {
  const int count = PlayerData::GetPlayerItem(item.id);
  const bool isNew = count < 0;  // whoever shows the item first gives all of it
  // While the item is full the moment keeps moving to now, so time spent full earns nothing later.
  if (isNew || count >= GetMaxNum(item)) return PlayerData::SetLastTimeUseItem(item.id, TimeHelper::GetNow());

  const auto [since, due] = CountRefilledItems(item, count);
  // Moves on by the intervals paid for, not to now, so that a started interval is not lost: after
  // 1500 seconds at 600, two are paid and 300 seconds go on counting.
  PlayerData::SetLastTimeUseItem(item.id, since + seconds(std::int64_t(due) * GetTimeRefillEnergyItem()));
  Wallet::Earn({Currency::energy, due, item.id}, "refill");
}

EventPlayStatus PlayerInfoController::GetEventPlayStatus(const ItemMaster& item, int required) {
  if (item.id.empty()) return {};
  const int count = PlayerData::GetPlayerItem(item.id);
  if (count >= required) return {true, count, required};

  // Adds the refills that are due without paying them out here.
  const int withRefills = count + CountRefilledItems(item, count).due;
  // With 5 required, 2 stored and 1 due, 2 are missing; at an interval of 600 that makes a wait of
  // 1200 seconds.
  const int missing = std::max(0, required - withRefills);
  // A negative count, the sign of a new item, is given as 0. The inner max keeps the upper bound
  // from falling below the lower one, which std::clamp does not allow.
  return {missing == 0, std::clamp(count, 0, std::max(0, GetMaxNum(item))), required,
          missing * GetTimeRefillEnergyItem()};
}

bool PlayerInfoController::UseItem(const ItemMaster& item, int count) {
  if (item.id.empty()) return true;
  const int stored = PlayerData::GetPlayerItem(item.id);
  const bool wasFull = stored >= GetMaxNum(item);  // then the next refill counts from now
  // Must come before the payment. A full item gets its moment set to now, since otherwise the time
  // it was full would count as waiting; with too few stored, refills that are due may still cover
  // the price.
  if (wasFull || stored < count) CheckAndRefillItem(item);
  const bool isPaid = Wallet::Pay({Currency::energy, count, item.id}, "event", [] { return true; });
  StartItemRefillTimer(item);
  return isPaid;
}

// ---- whoever shows it ----

void PlayerInfoController::StartItemRefillTimer(const ItemMaster& item) {
  if (item.id.empty() || PlayerData::GetPlayerItem(item.id) >= GetMaxNum(item)) return;
  // One routine for each item: while one is held as running, no second one starts.
  if (!counters[item.id].refill) counters[item.id].refill = Run(Refill(item));
}

static int SecondsToFull(const ItemMaster& item, int count) {
  const int interval = PlayerInfoController::GetTimeRefillEnergyItem();
  const int missing = PlayerInfoController::GetMaxNum(item) - count;
  if (interval < 1 || missing < 1) return 0;
  const Ticks waited = TimeHelper::GetNow() - PlayerData::GetLastTimeUseItem(item.id);
  // Takes the started part of the current interval off the whole wait: 2 missing at 600 with 250
  // seconds waited leave 950.
  return interval * missing - int(waited / seconds(1) % interval);
}

// Takes the item by value, since the routine lives on after the call that started it. Listeners
// are also told in the last round, with the full count and 0 seconds.
Routine PlayerInfoController::Refill(ItemMaster item) {
  for (bool isFull = false; !isFull;) {
    CheckAndRefillItem(item);
    const int count = PlayerData::GetPlayerItem(item.id);
    isFull = count >= GetMaxNum(item);
    counters[item.id].changed(count, SecondsToFull(item, count));
    if (!isFull) co_await RealSeconds(1);
  }
}

void PlayerInfoController::RegisterItemUpdateCallback(Id item, Ref<Component> host, OnItemUpdate callback) {
  if (!callback) return;
  auto& changed = counters[item].changed;
  // Removed first, so that a host that registers again replaces its callback instead of being told
  // twice.
  changed.Remove(host);
  changed.Add(host, std::move(callback));
}

void PlayerInfoController::UnregisterItemUpdateCallback(Id item, Ref<Component> host) {
  auto& [changed, refill] = counters[item];
  changed.Remove(host);
  // Stops once nobody listens. The refills are not lost by this, because the next check counts
  // them from the stored moment.
  if (refill && !changed.IsHeard()) refill->Stop();
}

}  // namespace quorvel
