#include "source_files.h"

#include <mutex>
#include <regex>
#include <set>
#include <stdexcept>

#include "sound_file.h"

namespace fs = std::filesystem;

namespace sound {

namespace {

std::set<fs::path> used;
std::mutex usedLock;  // tracks are sung side by side

}  // namespace

fs::path SourceFile(const std::string& path) {
  const fs::path file = fs::path(ASSETS) / path;
  const std::lock_guard lock(usedLock);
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

void NeedSource(const std::string& path, const std::string& reason) {
  if (!fs::exists(SourceFile(path))) throw std::runtime_error(reason + ": assets/" + path + " is missing");
}

}  // namespace sound
