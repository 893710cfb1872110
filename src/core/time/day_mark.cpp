#include "core/time/day_mark.h"

#include "core/debug_log.h"
#include "core/time/time_helper.h"
#include "core/values/kept_values.h"

namespace quorvel {

// Days are written year first. Older versions wrote them as the device did, most often with the day first.
static DateTime Read(const std::string& key) {
  const std::string text = Kept<std::string>(key);
  auto day = DateTime::Parse(text, "yyyy-MM-dd");
  if (!day) day = DateTime::Parse(text, "dd/MM/yyyy");
  if (!day) day = DateTime::Parse(text);
  if (!day && !text.empty()) DebugLog::LogError("The day under ", key, " cannot be read: ", text);
  return day.value_or(DateTime()).Date();
}

bool DayMark::IsPast() const {
  const DateTime day = Read(key_), today = TimeHelper::GetNow().Date();
  if (day > today) SetToday();
  return day < today;
}

void DayMark::SetToday() const { SetOn(TimeHelper::GetNow()); }
void DayMark::SetOn(DateTime day) const { Keep(key_, day.Text("yyyy-MM-dd")); }

}  // namespace quorvel
