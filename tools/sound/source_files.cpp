/*
 * Turns paths below assets/ into full ones and notes, under a lock, which of them are files.
 * SourcesUsed hands out a copy of that growing set, so it holds only what was asked for so far.
 * WriteUsed writes whatever set it is given as one dependency rule.
 */
#include "source_files.h"

#include <mutex>
#include <regex>
#include <set>
#include <stdexcept>

#include "sound_file.h"
#include "words.h"

namespace fs = std::filesystem;

namespace sound {

namespace {

std::set<fs::path> used;
std::mutex usedLock;  // tracks are sung side by side

}  // namespace

fs::path SourceFile(const std::string& path) {
  const fs::path file = fs::path(ASSETS) / path;
  const std::lock_guard lock(usedLock);
  // Folders and missing files are handed back but not noted.
  if (fs::is_regular_file(file)) used.insert(file);
  return file;
}

std::set<fs::path> SourcesUsed() {
  const std::lock_guard lock(usedLock);
  return used;
}

void WriteUsed(const fs::path& file, const fs::path& output, const std::set<fs::path>& sources) {
  const auto escaped = [](const fs::path& path) {
    return std::regex_replace(path.string(), std::regex(" "), "\\ ");
  };
  std::string text = escaped(output) + ":";
  for (const fs::path& source : sources) text += " " + escaped(source);
  WriteText(file, text + "\n");
}

// "ui/covers/clock-hill.plan.json" is called "clock-hill".
static std::string NameOf(const fs::path& file) {
  const std::string name = file.filename();
  return name.substr(0, name.find('.'));
}

void NeedSource(const std::string& path, const std::string& reason) {
  // Also notes the file as used if it is there.
  const fs::path file = SourceFile(path);
  if (fs::exists(file)) return;
  std::vector<std::string> names;
  std::error_code none;  // of a folder that is missing, too
  for (auto& other : fs::directory_iterator(file.parent_path(), none)) names.push_back(NameOf(other));
  throw std::runtime_error(reason + ": assets/" + path + " is missing" + Nearest(NameOf(file), names));
}

}  // namespace sound
