/*
 * Logs each event and appends it to a record in memory that holds at most 1000 and can be searched
 * by name.
 */
#include "ads/analytics.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/debug_log.h"

namespace quorvel {

std::string AnalyticsEvent::Text() const {
  const std::string text = Key(kind, " ", name);
  return value ? fmt::format("{} {}", text, *value) : text;
}

void Analytics::Send(AnalyticsEvent event) {
  constexpr std::size_t most = 1000;
  DebugLog::Log("[Analytics] ", event.Text());
  // The oldest goes first: event 1001 pushes out event 1, and HasSent no longer finds that one by
  // its name.
  if (sent_.size() == most) sent_.erase(sent_.begin());
  sent_.push_back(std::move(event));
}

bool Analytics::HasSent(Id name) {
  return std::ranges::find(sent_, name, &AnalyticsEvent::name) != sent_.end();
}

}  // namespace quorvel
