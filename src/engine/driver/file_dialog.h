// Lets the player pick files of this device, in the dialogue of their desktop:
//
//   const auto files = co_await FileDialog{"Select a picture", "image/png"}.Ask();
#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/objects/routine.h"

namespace engine {

struct FileDialog {
  using Files = std::vector<std::filesystem::path>;

  std::string title;
  std::string type;      // "image/png", "audio/*"
  bool several = false;  // may be picked at once

  static bool IsAvailable();  // this desktop has one
  Answer<Files> Ask() const;  // empty: the player has picked none

  // What is picked next, without a dialogue: scripts say `pick FILE`, or only `pick` for a player who
  // cancels.
  static inline std::optional<Files> answer;
};

}  // namespace engine
