#include "core/time/day_mark.h"

#include "core/debug_log.h"
#include "core/time/time_helper.h"
#include "core/values/kept_values.h"

namespace quorvel {

static constexpr const char* form = "yyyy-MM-dd";

// Days are written year first. Older versions wrote them as the device did, most often with the day first.
static DateTime Read(const std::string& key) {
  const std::string text = Kept<std::string>(key);
  auto day = DateTime::Parse(text, form);
  if (!day) day = DateTime::Parse(text, "dd/MM/yyyy");
  if (!day) day = DateTime::Parse(text);
  if (!day && !text.empty()) DebugLog::LogError("The day under ", key, " cannot be read: ", text);
  return day.value_or(DateTime()).Date();
}

// Whoever turns the clock to and fro comes to the same days again.
static std::string DaysKey(const std::string& key) { return key + "-days"; }

bool DayMark::IsPast() const {
  const DateTime day = Read(key_), today = TimeHelper::GetNow().Date();
  const std::string text = today.Text(form);
  const bool hasCome = day != today && Kept<std::string>(DaysKey(key_)).find(text) != std::string::npos;
  if (day > today || hasCome) Keep(key_, text);
  return day < today && !hasCome;
}

void DayMark::SetToday() const { SetOn(TimeHelper::GetNow()); }

void DayMark::SetOn(DateTime day) const {
  constexpr std::size_t remembered = 60 * 11;  // of two months, each with a blank
  const std::string text = day.Text(form);
  Keep(key_, text);
  std::string days = Kept<std::string>(DaysKey(key_));
  if (days.find(text) != days.npos) return;
  days = text + " " + days;
  Keep(DaysKey(key_), days.substr(0, remembered));
}

}  // namespace quorvel
