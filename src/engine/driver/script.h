// Plays the game by a text, as a tester, a photographer or a finger would.
#pragma once
#include <filesystem>
#include <string>

namespace engine {

class Script {
 public:
  // Line after line, until the end or the first that fails: false, with its number and reason in the log.
  static bool Play(const std::filesystem::path& file);
  static bool Play(const std::string& name, const std::string& lines);
};

}  // namespace engine
