#include "core/values/game_config.h"

namespace quorvel {

// Before all other global objects, which may start with one of its values.
[[gnu::init_priority(200)]] config::Values GameConfig;

namespace config {

#define VALUE(remoteKey, type, name, ...) visitor(#name, name);

void OnlineValues::VisitOwnFields(auto&& visitor) {
#include "core/values/game_config_online.inc"
}

void Values::VisitOwnFields(auto&& visitor) {
#include "core/values/game_config.inc"
  visitor("Online", Online);
}

#undef VALUE

ClassInfo& OnlineValues::Class() {
  static ClassInfo info = MakeClass<OnlineValues, Record>("GameConfig.Online");
  return info;
}

ClassInfo& Values::Class() {
  static ClassInfo info = MakeClass<Values, Record>("GameConfig");
  return info;
}

Text Values::GAME_URL() const { return InAppStore("/apps/details?id=") + Application::identifier; }

}  // namespace config
}  // namespace quorvel
