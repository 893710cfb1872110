/*
 * Keeps texts in files of the data folder, one for each name, for the templates in the header,
 * which turn values into JSON and back. FileOf makes the path for writing, reading and putting
 * aside, and yields an empty one for a name it refuses.
 */
#include "core/binary_file_store.h"

#include "engine/objects/log.h"
#include "engine/store/files.h"

namespace quorvel {

// Names may be ids of downloaded songs, so they must not lead anywhere else.
static std::filesystem::path FileOf(const std::string& name) {
  // Checked together with its ending, as it will stand on the disk.
  std::string file = name + ".dat";
  if (IsFileName(file)) return DataFolder() / file;
  LogError("\"" + name + "\" cannot name a file");
  return {};
}

bool BinaryFileStore::Write(const std::string& name, const std::string& text) {
  auto file = FileOf(name);
  return !file.empty() && WriteFile(file, text);
}

// "null" is valid JSON, so a missing file does not make Load put anything aside.
std::string BinaryFileStore::Read(const std::string& name) { return ReadFile(FileOf(name)).value_or("null"); }

void BinaryFileStore::PutAside(const std::string& name, const std::string& reason) {
  auto file = FileOf(name), aside = file;
  aside += ".damaged";
  std::error_code ignored;
  // Replaces an earlier damaged copy of the same name.
  std::filesystem::rename(file, aside, ignored);
  LogError(file.string() + " is damaged (" + reason + "); kept as " + aside.filename().string());
}

}  // namespace quorvel
