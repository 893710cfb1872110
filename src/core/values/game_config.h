// What can be tuned without touching a rule: GameConfig.MAX_HEALTH, GameConfig.Online.WIN_SONG_COIN.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/shapes.h"

namespace quorvel {

namespace config {

using Text = std::string;
using Texts = std::vector<std::string>;
using Floats = std::vector<float>;

// The app that hosts the functions of battles and friends. Asking them takes no more than their token.
struct HostedAppConfig : Record {
  Text appId, apiKey;
  bool option = false;
  Text databaseUrl;
  std::int64_t maxDownloadSize = 5 << 20;  // of what one of them answers

  FIELDS(HostedAppConfig, Record, appId, apiKey, option, databaseUrl, maxDownloadSize)
};

// Each row of a table is a field of its record, and the table beside this file says what it starts as.
struct OnlineValues : Record {
  OnlineValues();
  using FieldsOf = OnlineValues;
  static ClassInfo& Class();
  void VisitOwnFields(auto&& visitor);

#include "core/values/game_config_online_fields.inc"
};

struct Values : Record {
  Values();
  using FieldsOf = Values;
  static ClassInfo& Class();
  void VisitOwnFields(auto&& visitor);
  Text GAME_URL() const;  // this game's page in the store

#include "core/values/game_config_fields.inc"
  OnlineValues Online;
};

}  // namespace config

// `GameConfig = {}` starts over. By name: SetField(GameConfig.Class(), &GameConfig, "MAX_HEALTH", 40.0)
extern config::Values GameConfig;

}  // namespace quorvel
