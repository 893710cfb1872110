#include "online/client/hit_counter.h"

#include "core/date_time.h"
#include "core/step_routine_runner.h"
#include "core/values/game_config.h"
#include "core/values/kept_values.h"
#include "engine/objects/json.h"
#include "engine/web/web.h"

namespace quorvel {

namespace {
struct TimeData : Record {
  int year = 0, month = 0, day = 0;
  FIELDS(TimeData, Record, year, month, day)
};
}  // namespace

constexpr std::size_t shortAnswer = 1 << 16;

static TimeData Today() {
  const auto date = DateTime::Now().Calendar();
  TimeData today;
  today.year = int(date.year());
  today.month = int(unsigned(date.month()));
  today.day = int(unsigned(date.day()));
  return today;
}

// All players count on the same day, wherever they are. Who cannot ask which one it is takes their own.
static Answer<TimeData> DayOfCounter() {
  if (GameConfig.PUBLIC_TIME_URL.empty()) co_return Today();
  const std::string url = GameConfig.PUBLIC_TIME_URL + "/api/Time/current/zone?timeZone=Europe/Amsterdam";
  auto answer = WebClient::The().Send({.url = url, .maxBytes = shortAnswer});
  while (answer->outcome == Outcome::running) co_await NextFrame();
  if (answer->outcome != Outcome::ok) co_return Today();
  try {
    co_return FromJson<TimeData>(answer->body).value_or(Today());
  } catch (const std::exception&) {
    co_return Today();
  }
}

static Routine Hit(std::string what) {
  const TimeData day = co_await DayOfCounter();
  const std::string key = Key(what, "-", day.year, "-", day.month, "-", day.day);
  auto answer = WebClient::The().Send(
      {.url = GameConfig.HIT_COUNTER_URL + "/hit/lumeq/" + EscapeUrl(key), .maxBytes = shortAnswer});
  while (answer->outcome == Outcome::running) co_await NextFrame();
}

void HitCounter::Count(const std::string& what) {
  if (GameConfig.IS_CALL_API_REQUEST > 0 && !GameConfig.HIT_COUNTER_URL.empty())
    StepRoutineRunner::Instance().Run(Hit(what));
}

}  // namespace quorvel
