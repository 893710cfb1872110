/*
 * Fills the tunable values from the rows of two tables, which are included again and again while
 * VALUE and SPARE change their meaning. In the constructors a row becomes an assignment, in
 * VisitOwnFields a call with the field's name and the field, and in ChangesNothing only the names
 * of spare rows remain.
 */
#include "core/values/game_config.h"

#include <algorithm>

#include "core/values/application.h"
#include "core/values/spare_values.h"

namespace quorvel {

// Before all other global objects, which may start with one of its values.
[[gnu::init_priority(200)]] config::Values GameConfig;

namespace config {

// Where the game is at home on the web. Whatever would lead to an empty one is hidden.
std::string_view website, store;

namespace {

Text At(std::string_view home, const Text& path) { return home.empty() ? Text() : Text(home) + path; }
Text OnWebsite(const Text& path) { return At(website, path); }
Text InAppStore(const Text& path) { return At(store, path); }

// Takes parts from 0 to 255: 255, 51, 0 becomes 1, 0.2, 0.
Color Rgb(float red, float green, float blue) { return {red / 255, green / 255, blue / 255}; }
Color Shifted(const Color& color, Vec3 by) { return {color.r + by.x, color.g + by.y, color.b + by.z}; }

}  // namespace

// Macros expand where they are used, so SPARE follows each new meaning of VALUE, and spare rows
// are assigned and visited like the rest.
#define SPARE VALUE
#define VALUE(remoteKey, type, name, ...) name = __VA_ARGS__;

OnlineValues::OnlineValues(){
#include "core/values/game_config_online.inc"
}

Values::Values() {
#include "core/values/game_config.inc"
}

#undef VALUE
#define VALUE(remoteKey, type, name, ...) visitor(#name, name);

void OnlineValues::VisitOwnFields(auto&& visitor) {
#include "core/values/game_config_online.inc"
}

void Values::VisitOwnFields(auto&& visitor) {
#include "core/values/game_config.inc"
  // Online is no row of the table, so it has to be visited by hand.
  visitor("Online", Online);
}

#undef VALUE
#undef SPARE
#define VALUE(...)
#define SPARE(remoteKey, type, name, ...) #name,

bool ChangesNothing(std::string_view name) {
  constexpr std::string_view spare[] = {
#include "core/values/game_config.inc"
#include "core/values/game_config_online.inc"
  };
  return std::ranges::find(spare, name) != std::end(spare);
}

#undef VALUE
#undef SPARE

ClassInfo& OnlineValues::Class() {
  static ClassInfo info = MakeClass<OnlineValues, Record>("GameConfig.Online");
  return info;
}

ClassInfo& Values::Class() {
  static ClassInfo info = MakeClass<Values, Record>("GameConfig");
  return info;
}

Text Values::GAME_URL() const { return InAppStore(Text("/apps/details?id=") + Application::identifier); }

}  // namespace config
}  // namespace quorvel
