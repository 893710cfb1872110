// A player who has just installed the game.
#pragma once
#include <gmock/gmock.h>

#include <filesystem>

#include "core/values/game_config.h"
#include "core/values/player_data.h"
#include "engine/objects/log.h"
#include "engine/store/files.h"

namespace quorvel {

class NewPlayer : public testing::Test {
 protected:
  ~NewPlayer() override { GameConfig = {}; }

  // The keys that an action writes.
  std::string Written(const std::function<void()>& action) {
    preferences.DeleteAll();
    action();
    std::string keys;
    for (auto& [key, value] : preferences.All()) keys += (keys.empty() ? "" : " ") + key;
    return keys;
  }

  const std::filesystem::path home = DataFolder();
  Preferences preferences{home};
};

struct WriteCase {
  std::function<void()> write;
  std::string keys;
};

}  // namespace quorvel
