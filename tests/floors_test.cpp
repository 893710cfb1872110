// Keeps the floors of ARCHITECTURE.md: a folder includes only folders below it, and files include each other
// in one direction only.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

namespace {

// From the ground up. Folders in one entry may not include each other.
// clang-format off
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
    {"core/time", "core/data"},
    {"ads"},
    {"content"},
    {"catalogue"},
    {"charts"},
    {"economy"},
    {"achievements"},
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
    {"battle/rules"},
    {"modes", "battle/fight", "battle/lobby"},
    {"modes/challenge"},
    {"screens"},
    {"screens/achievements", "screens/challenges", "screens/shop"},
    {"screens/events"},
};
// clang-format on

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

std::vector<std::string> IncludedBy(const std::filesystem::path& file) {
  std::vector<std::string> included;
  std::ifstream in(file);
  for (std::string line; std::getline(in, line);)
    if (line.starts_with("#include \"")) included.push_back(line.substr(10, line.find('"', 10) - 10));
  return included;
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
    for (auto& included : IncludedBy(entry.path())) {
      if (included.find('/') == included.npos || FolderOf(included) == FolderOf(file)) continue;
      EXPECT_LT(FloorOf(included), floor) << file << " includes " << included;
    }
  }
}

// A header and its source count as one. What a class can do only together with others stands in a source of
// its own.
TEST(Floors, FilesIncludeEachOtherInNoCircle) {
  std::map<std::string, std::set<std::string>> files;  // and which others they include
  for (auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    if (!entry.is_regular_file() || entry.path().filename() == "CMakeLists.txt") continue;
    auto nameOf = [](std::filesystem::path file) { return file.replace_extension().string(); };
    const std::string name = nameOf(entry.path().lexically_relative("src"));
    auto& others = files[name];
    for (auto& included : IncludedBy(entry.path()))
      if (nameOf(included) != name) others.insert(nameOf(included));
  }
  // Whoever includes only files that are settled is settled, too.
  auto isSettled = [&](auto& file) {
    return std::ranges::none_of(file.second, [&](auto& other) { return files.contains(other); });
  };
  while (std::erase_if(files, isSettled) > 0) continue;
  std::string left;
  for (auto& [name, others] : files) left += " " + name;
  EXPECT_EQ(left, "") << "these files include each other in a circle, or one that does";
}
