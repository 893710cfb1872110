// What players do, counted by name. Nothing leaves this device: the latest events stand in a record, for
// tests, scripts and whoever types "events" into the console.
//
// Most events belong to a family and are sent through the hub (ads/analytics_hub.h), which knows their names.
#pragma once
#include <optional>
#include <vector>

#include "core/values/kept_values.h"

namespace quorvel {

ENUM(AnalyticsKind, design, start, complete, fail, sink, ad)

struct AnalyticsEvent {
  AnalyticsKind kind = AnalyticsKind::design;
  std::string name;  // its parts joined by ":"
  std::optional<float> value{};

  std::string Text() const;  // "design FreePlay:WatchAds:salt-and-sparks", "sink Coin:Booster:Health 300"
};

class Analytics {
 public:
  static void Send(AnalyticsEvent event);
  static void SendDesignEvent(Id name, std::optional<float> value = {}) {
    Send({AnalyticsKind::design, name, value});
  }
  // Coins or gems that were spent on something.
  static void SendSink(Id currency, int amount, Id itemType, Id item) {
    Send({AnalyticsKind::sink, Key(currency, ":", itemType, ":", item), float(amount)});
  }

  static const std::vector<AnalyticsEvent>& Sent() { return sent_; }
  static bool HasSent(Id name);
  static void Forget() { sent_.clear(); }

 private:
  static inline std::vector<AnalyticsEvent> sent_;  // the oldest ones make room
};

}  // namespace quorvel
