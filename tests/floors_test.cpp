// Keeps the floors of ARCHITECTURE.md: a folder includes only folders below it.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace {

// From the ground up. Folders in one entry may not include each other.
const std::vector<std::vector<std::string>> floors = {
    {"engine/objects"},
    {"engine/store", "engine/media", "engine/web"},
    {"engine/assets"},
    {"engine/draw", "engine/input", "engine/sound"},
    {"engine/motion"},
    {"engine/widgets"},
    {"engine/driver"},
    {"core"},
    {"core/values"},
    {"core/texts", "core/sounds", "core/servers"},
    {"core/time"},
    {"ads"},
    {"content"},
    {"catalogue"},
    {"charts"},
    {"economy", "achievements"},
    {"online/client"},
    {"ui/widgets"},
    {"ui/popups"},
    {"ui/scenes"},
    {"ui/money"},
    {"ui"},
    {"stage"},
    {"play"},
    {"lanes"},
    {"hud"},
    {"selection/looks"},
    {"selection/songs"},
    {"selection/weeks"},
    {"online/features"},
    {"modes", "battle"},
    {"screens"},
};

std::string FolderOf(const std::string& file) {
  const auto end = file.rfind('/');
  return end == file.npos ? "" : file.substr(0, end);
}

int FloorOf(const std::string& file) {
  if (file.find('/') == file.npos) return int(floors.size());  // the program itself is the roof
  for (std::string folder = FolderOf(file); !folder.empty(); folder = FolderOf(folder)) {
    const auto floor = std::ranges::find_if(
        floors, [&](auto& folders) { return std::ranges::find(folders, folder) != folders.end(); });
    if (floor != floors.end()) return int(floor - floors.begin());
  }
  return -1;
}

}  // namespace

TEST(Floors, AFolderIncludesOnlyFoldersBelowIt) {
  for (auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    if (!entry.is_regular_file() || entry.path().filename() == "CMakeLists.txt") continue;
    std::string file = entry.path().lexically_relative("src").string();
    int floor = FloorOf(file);
    if (file.ends_with(".cpp") || file.ends_with(".h")) {
      EXPECT_GE(floor, 0) << file << " stands on no floor: name its folder in this test";
    }
    std::ifstream in(entry.path());
    for (std::string line; std::getline(in, line);) {
      if (!line.starts_with("#include \"")) continue;
      std::string included = line.substr(10, line.find('"', 10) - 10);
      if (included.find('/') == included.npos || FolderOf(included) == FolderOf(file)) continue;
      if (FolderOf(file) == "play" && FolderOf(included) == "lanes") continue;  // until play knows no lanes
      EXPECT_LT(FloorOf(included), floor) << file << " includes " << included;
    }
  }
}
