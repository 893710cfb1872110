/*
 * Turns a number of seconds into words or a clock text by way of Span, and looks up texts without
 * regard to case.
 */
#include "core/texts/format_utils.h"

#include <algorithm>

#include "core/format.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"

namespace quorvel {
namespace {

// 90061 seconds become 1 day, 1 hour, 1 minute and 1 second.
struct Span {
  explicit Span(int all)
      : days(all / 86400), hours(all / 3600 % 24), minutes(all / 60 % 60), seconds(all % 60) {}
  int days, hours, minutes, seconds;
};

std::string Part(int count, std::string_view pattern) { return count > 0 ? Format(pattern, count) : ""; }
std::string Words(int count, const std::string& text) { return count > 0 ? Translated(text, count) : ""; }

}  // namespace

std::string FormatUtils::ToDayHourMinSec(int seconds) {
  Span span(seconds);
  return Words(span.days, "{0}d ") + Words(span.hours, "{0}h ") + Words(span.minutes, "{0}m ") +
         Translated("{0}sec", span.seconds);
}

// The seconds stand even when they are 0: 65 gives "01:05", 5 gives "05" and 0 gives "00".
std::string FormatUtils::ToClock(int seconds) {
  Span span(seconds);
  return Part(span.days, "{0}:") + Part(span.hours, "{0}:") + Part(span.minutes, "{0:00}:") +
         Format("{0:00}", span.seconds);
}

bool FormatUtils::ContainsIgnoreCase(const std::vector<std::string>& list, const std::string& text) {
  // The text is lowered once, each entry only as it is compared; the list itself stays unchanged.
  return std::ranges::find(list, TextUtils::ToLower(text), TextUtils::ToLower) != list.end();
}

}  // namespace quorvel
