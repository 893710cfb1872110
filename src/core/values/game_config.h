// What can be tuned without touching a rule: GameConfig.MAX_HEALTH, GameConfig.Online.WIN_SONG_COIN.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/shapes.h"

namespace quorvel {

// This program, as stores and servers know it.
struct Application {
  static constexpr const char* identifier = "com.Pellacrux.jov.quorvel";
  static constexpr const char* version = "5.9.3";
};

namespace config {

using Text = std::string;
using Texts = std::vector<std::string>;
using Floats = std::vector<float>;

inline Text OnWebsite(const char* path) { return Text("https://quorvel.example") + path; }
inline Text InAppStore(const char* path) { return Text("https://apps.example/store") + path; }

constexpr Color Rgb(float red, float green, float blue) { return {red / 255, green / 255, blue / 255}; }
inline Color Shifted(const Color& color, Vec3 by) { return {color.r + by.x, color.g + by.y, color.b + by.z}; }

// The app that hosts the functions of battles and friends. Asking them takes no more than their token.
struct HostedAppConfig : Record {
  Text appId, apiKey;
  bool option = false;
  Text databaseUrl;
  std::int64_t maxDownloadSize = 5 << 20;  // of what one of them answers

  FIELDS(HostedAppConfig, Record, appId, apiKey, option, databaseUrl, maxDownloadSize)
};

// Each row of a table is a field of its record.
#define VALUE(remoteKey, type, name, ...) type name = __VA_ARGS__;

struct OnlineValues : Record {
  using FieldsOf = OnlineValues;
  static ClassInfo& Class();
  void VisitOwnFields(auto&& visitor);

#include "core/values/game_config_online.inc"
};

struct Values : Record {
  using FieldsOf = Values;
  static ClassInfo& Class();
  void VisitOwnFields(auto&& visitor);
  Text GAME_URL() const;  // this game's page in the store

#include "core/values/game_config.inc"
  OnlineValues Online;
};

#undef VALUE
}  // namespace config

// `GameConfig = {}` starts over. By name: SetField(GameConfig.Class(), &GameConfig, "MAX_HEALTH", 40.0)
extern config::Values GameConfig;

}  // namespace quorvel
