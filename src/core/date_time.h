// Dates and times as players' files and servers write them.
#pragma once
#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace quorvel {

// Lengths of time, in steps of 100 ns. Any other duration turns into them by itself: `now + 24h`.
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
constexpr double Hours(Ticks length) {
  return std::chrono::duration<double, std::ratio<3600>>(length).count();
}

// A day and a time of day, on the player's clock or the universal one: it does not know which. A new one is
// the earliest there is, midnight of 1 January of the year 1.
//
// A pattern says how one is written: yyyy-MM-dd HH:mm:ss, with fff for thousandths, and with hh and tt for a
// clock of 12 hours and its AM or PM.
class DateTime {
 public:
  constexpr DateTime() = default;
  constexpr explicit DateTime(Ticks sinceYear1) : ticks_(sinceYear1) {}
  constexpr DateTime(int year, int month, int day, Ticks time = {}) : ticks_(Days(year, month, day) + time) {}

  // The device's clock, which anybody can set: only for what concerns this device. All else asks TimeHelper.
  static DateTime Now();  // where the player lives
  static DateTime UtcNow();
  static inline Ticks deviceIsAhead{};  // of the true time; tests and scripts set the clock by this

  constexpr Ticks SinceYear1() const { return ticks_; }
  constexpr DateTime Date() const { return DateTime(std::chrono::floor<std::chrono::days>(ticks_)); }
  constexpr Ticks TimeOfDay() const { return *this - Date(); }
  std::chrono::year_month_day Calendar() const;

  std::string Text(std::string_view pattern) const;
  static std::optional<DateTime> Parse(std::string_view text, std::string_view pattern);
  static std::optional<DateTime> Parse(std::string_view text);  // in any usual way, the month before the day

  friend constexpr auto operator<=>(DateTime, DateTime) = default;
  friend constexpr DateTime operator+(DateTime moment, Ticks later) {
    return DateTime(moment.ticks_ + later);
  }
  friend constexpr DateTime operator-(DateTime moment, Ticks sooner) { return moment + -sooner; }
  friend constexpr Ticks operator-(DateTime a, DateTime b) { return a.ticks_ - b.ticks_; }

 private:
  static constexpr Ticks Days(int year, int month, int day) {
    using namespace std::chrono;
    auto days = [](auto... date) { return sys_days(year_month_day(date...)).time_since_epoch(); };
    return days(std::chrono::year(year), std::chrono::month(unsigned(month)),
                std::chrono::day(unsigned(day))) -
           days(1y, January, 1d);
  }

  Ticks ticks_{0};
};

}  // namespace quorvel
