#include "core/date_time.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <ctime>
#include <iterator>

namespace quorvel {
namespace {

using std::chrono::sys_days;

constexpr auto yearOne = sys_days(std::chrono::year(1) / 1 / 1);

// What a pattern can ask for. A clock of 12 hours says `hour12` and `afternoon` in place of `hour`.
struct Numbers {
  int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, thousandth = 0;
  int hour12 = 0, afternoon = 0;
};

struct Mark {
  std::string_view text;
  int Numbers::*number;
};
constexpr Mark marks[] = {{"yyyy", &Numbers::year},      {"MM", &Numbers::month},  {"dd", &Numbers::day},
                          {"HH", &Numbers::hour},        {"mm", &Numbers::minute}, {"ss", &Numbers::second},
                          {"fff", &Numbers::thousandth}, {"hh", &Numbers::hour12}};
constexpr std::string_view halfOfDay = "tt";

const Mark* MarkAt(std::string_view pattern) {
  auto found = std::ranges::find_if(marks, [&](const Mark& mark) { return pattern.starts_with(mark.text); });
  return found == std::end(marks) ? nullptr : found;
}

// Takes the number off the text. Days, hours and the like may lack their leading zero.
bool TakeNumber(std::string_view& text, std::size_t digits, int& number) {
  auto field = text.substr(0, digits);
  auto [end, error] = std::from_chars(field.data(), field.data() + field.size(), number);
  auto length = std::size_t(end - field.data());
  if (error != std::errc() || number < 0 || (digits > 2 && length < digits)) return false;
  text.remove_prefix(length);
  return true;
}

bool TakeHalfOfDay(std::string_view& text, int& afternoon) {
  if (!text.starts_with("AM") && !text.starts_with("PM")) return false;
  afternoon = text[0] == 'P';
  text.remove_prefix(2);
  return true;
}

std::optional<DateTime> Moment(const Numbers& n) {
  using namespace std::chrono;
  year_month_day date{year(n.year), month(unsigned(n.month)), day(unsigned(n.day))};
  int hour = n.hour + n.hour12 % 12 + 12 * n.afternoon;
  if (!date.ok() || n.year < 1 || hour > 23 || n.hour12 > 12 || n.minute > 59 || n.second > 59) return {};
  return DateTime(n.year, n.month, n.day,
                  hours(hour) + minutes(n.minute) + seconds(n.second) + milliseconds(n.thousandth));
}

}  // namespace

DateTime DateTime::UtcNow() {
  // The system counts in steps so small that two thousand years do not fit.
  auto since1970 = std::chrono::floor<Ticks>(std::chrono::system_clock::now().time_since_epoch());
  return DateTime(1970, 1, 1) + since1970 + deviceIsAhead;
}

DateTime DateTime::Now() {
  std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  return UtcNow() + std::chrono::seconds(local.tm_gmtoff);
}

std::chrono::year_month_day DateTime::Calendar() const {
  return yearOne + std::chrono::floor<std::chrono::days>(ticks_);
}

std::string DateTime::Text(std::string_view pattern) const {
  auto date = Calendar();
  std::chrono::hh_mm_ss time(std::chrono::floor<std::chrono::milliseconds>(TimeOfDay()));
  int hour = int(time.hours().count());
  Numbers numbers{.year = int(date.year()),
                  .month = int(unsigned(date.month())),
                  .day = int(unsigned(date.day())),
                  .hour = hour,
                  .minute = int(time.minutes().count()),
                  .second = int(time.seconds().count()),
                  .thousandth = int(time.subseconds().count()),
                  .hour12 = (hour + 11) % 12 + 1};
  std::string text;
  while (!pattern.empty()) {
    if (auto* mark = MarkAt(pattern)) {
      text += fmt::format("{:0{}}", numbers.*mark->number, mark->text.size());
      pattern.remove_prefix(mark->text.size());
    } else if (pattern.starts_with(halfOfDay)) {
      text += hour < 12 ? "AM" : "PM";
      pattern.remove_prefix(halfOfDay.size());
    } else {
      text += pattern[0];
      pattern.remove_prefix(1);
    }
  }
  return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view pattern) {
  Numbers numbers;
  while (!pattern.empty()) {
    if (auto* mark = MarkAt(pattern)) {
      if (!TakeNumber(text, mark->text.size(), numbers.*mark->number)) return {};
      pattern.remove_prefix(mark->text.size());
    } else if (pattern.starts_with(halfOfDay)) {
      if (!TakeHalfOfDay(text, numbers.afternoon)) return {};
      pattern.remove_prefix(halfOfDay.size());
    } else {
      if (!text.starts_with(pattern[0])) return {};
      text.remove_prefix(1);
      pattern.remove_prefix(1);
    }
  }
  return text.empty() ? Moment(numbers) : std::nullopt;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  for (std::string date : {"MM/dd/yyyy", "yyyy-MM-dd", "yyyy/MM/dd"})
    for (const char* time :
         {"", " HH:mm:ss", " HH:mm", " hh:mm:ss tt", " hh:mm tt", "THH:mm:ss", "THH:mm:ss.fff"})
      if (auto moment = Parse(text, date + time)) return moment;
  return {};
}

}  // namespace quorvel
