#include "files.h"

#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fstream>

#include "engine/objects/log.h"

namespace engine {

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
  std::error_code ignored;
  if (!std::filesystem::is_regular_file(path, ignored)) return {};
  std::ifstream in(path, std::ios::binary);
  if (!in) return {};
  std::string text;
  std::array<char, 1 << 16> part;
  while (in.read(part.data(), part.size()) || in.gcount() > 0)
    text.append(part.data(), std::size_t(in.gcount()));
  if (in.bad()) return {};  // the disk cannot read it any more
  return text;
}

static bool WriteAll(int file, std::string_view rest) {
  while (!rest.empty()) {
    ssize_t written = write(file, rest.data(), rest.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    rest.remove_prefix(std::size_t(written));
  }
  return fsync(file) == 0;
}

std::string ReplaceFile(const std::filesystem::path& path, std::string_view content) {
  std::error_code error;
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path(), error);
  if (error) return error.message();

  auto beside = path;
  beside += ".new";
  int file = open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (file < 0) return std::strerror(errno);
  bool whole = WriteAll(file, content);
  std::string reason = whole ? "" : std::strerror(errno);
  whole = close(file) == 0 && whole;
  if (whole) std::filesystem::rename(beside, path, error);
  if (whole && !error) return {};
  std::filesystem::remove(beside, error);
  return whole ? error.message() : reason;
}

bool WriteFile(const std::filesystem::path& path, std::string_view content) {
  const std::string problem = ReplaceFile(path, content);
  if (!problem.empty()) LogError(path.string() + " was not written: " + problem);
  return problem.empty();
}

std::string NameForDamaged(const std::string& name, const std::function<bool(const std::string&)>& isTaken) {
  std::string aside = name + ".damaged";
  for (int i = 2; isTaken(aside); ++i) aside = name + ".damaged-" + std::to_string(i);
  return aside;
}

bool IsFileName(std::string_view name) {
  if (name.empty() || name.size() > 200 || name == "." || name == "..") return false;
  for (unsigned char c : name)
    if (c < 0x20 || c == 0x7f || std::strchr("/\\:*?\"<>|", c)) return false;
  return true;
}

static std::filesystem::path UsualDataFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data)
    return std::filesystem::path(data) / "quorvel";
  const char* home = std::getenv("HOME");
  return std::filesystem::path(home ? home : ".") / ".local/share/quorvel";
}

static std::filesystem::path& Folder() {
  static std::filesystem::path folder = UsualDataFolder();
  return folder;
}
const std::filesystem::path& DataFolder() { return Folder(); }
void SetDataFolder(std::filesystem::path folder) { Folder() = std::move(folder); }

}  // namespace engine
