// Keeps the floors of ARCHITECTURE.md: a folder includes only folders below it, and files include each other
// in one direction only. Whatever nothing of ours uses is known as such.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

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

// ---- what nothing of ours uses ----

namespace {

std::string TextOf(const std::filesystem::path& file) {
  std::ostringstream text;
  text << std::ifstream(file).rdbuf();
  return text.str();
}

std::string WithoutComments(std::string code) {
  for (std::size_t at = 0; (at = code.find("//", at)) != code.npos;)
    if (at > 0 && code[at - 1] == ':')
      at += 2;  // of an address
    else
      code.erase(at, code.find('\n', at) - at);
  return code;
}

std::map<std::string, std::string> TextsBelow(const char* folder, std::set<std::string> kinds) {
  std::map<std::string, std::string> texts;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (kinds.contains(entry.path().extension().string()))
      texts[entry.path().lexically_relative(folder).string()] = WithoutComments(TextOf(entry.path()));
  return texts;
}

bool IsInWord(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

void EachWord(const std::string& text, const auto& take) {
  for (auto begin = text.begin(); begin != text.end();) {
    begin = std::find_if(begin, text.end(), IsInWord);
    const auto end = std::find_if_not(begin, text.end(), IsInWord);
    if (begin != end) take(std::string(begin, end), std::size_t(end - text.begin()));
    begin = end;
  }
}

// "Songs::Find" before "(Id song) const {" is where it is made, not a call.
bool IsMadeHere(const std::string& code, std::size_t behindName) {
  int open = 0;
  std::size_t at = behindName;
  do {
    open += code[at] == '(' ? 1 : code[at] == ')' ? -1 : 0;
    ++at;
  } while (open > 0 && at < code.size());
  at = code.find_first_not_of(" \n", at);
  if (code.compare(at, 5, "const") == 0) at = code.find_first_not_of(" \n", at + 5);
  return at != code.npos && code[at] == '{';
}

}  // namespace

TEST(Unused, OperationsAreListed) {
  std::map<std::string, std::string> listed;  // with their headers
  std::istringstream list(TextOf("src/open_operations.txt"));
  std::string header;
  for (std::string line; std::getline(list, line);) {
    if (line.starts_with('#')) continue;
    std::istringstream words(line);
    for (std::string word; words >> word;)
      word.ends_with(':') ? void(header = word.substr(0, word.size() - 1)) : void(listed[word] = header);
  }
  EXPECT_GT(listed.size(), 100u);
  std::set<std::string> found;
  for (auto& [file, code] : TextsBelow("src", {".h", ".cpp"}))
    EachWord(code, [&](const std::string& word, std::size_t end) {
      const auto operation = listed.find(word);
      if (operation == listed.end()) return;
      if (operation->second == file)
        found.insert(word);
      else
        EXPECT_TRUE(IsMadeHere(code, end))
            << file << " uses " << word << ": src/open_operations.txt says not";
    });
  for (auto& [operation, in] : listed)
    EXPECT_TRUE(found.contains(operation)) << in << " has no " << operation;
}

TEST(Unused, ValuesAreMarkedAsSpare) {
  std::set<std::string> used;
  for (auto folder : {"src", "assets"})
    for (auto& [file, text] : TextsBelow(folder, {".h", ".cpp", ".json"}))
      EachWord(text, [&](const std::string& word, std::size_t) { used.insert(word); });
  int values = 0;
  for (auto table : {"src/core/values/game_config.inc", "src/core/values/game_config_online.inc"}) {
    std::ifstream rows(table);
    const std::regex row(R"re((VALUE|SPARE)\("[^"]*", *\w+, *(\w+).*)re");
    std::smatch parts;
    for (std::string line; std::getline(rows, line); ++values)
      if (std::regex_match(line, parts, row))
        EXPECT_EQ(parts[1] == "VALUE", used.contains(parts[2])) << parts[2] << ": does it change anything?";
  }
  EXPECT_GT(values, 300);
}
