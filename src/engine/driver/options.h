// What the command line may say.
#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace engine {

struct Options {
  std::string title = "Quorvel";
  bool headless = false;
  bool check = false;                          // only tells what is wrong with the data files
  bool debug = false;                          // for developers: more log lines, and the console
  std::filesystem::path script;                // lines to play, see Script
  std::filesystem::path data;                  // where the player's data lies; empty: the usual place
  std::optional<std::uint64_t> seed;           // of chance; none: another game each time
  std::vector<std::filesystem::path> content;  // folders that assets are loaded from, the first one wins
  std::vector<std::string> first;  // templates and texts to be shown first: they load while the window opens

  // What stands on the command line. Throws a text for the user if it makes no sense.
  static Options Read(int count, const char* const* arguments);
  static const char* const help;
};

}  // namespace engine
