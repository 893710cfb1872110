// Packs everything below a folder into one bundle, under the same names:
//   pack OUT NAME FOLDER         pack tilt.bundle tilt songs/tilt
#include <iostream>
#include <stdexcept>

#include "engine/assets/bundle_file.h"
#include "engine/store/files.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

void Pack(const fs::path& out, const std::string& name, const fs::path& folder) {
  std::vector<std::string> contents;
  std::vector<BundleFile::Entry> entries;
  for (auto& file : fs::recursive_directory_iterator(folder)) {
    if (!file.is_regular_file()) continue;
    // The path is relative to the folder and has "/" on every platform, so entries are named alike
    // wherever they are packed.
    entries.push_back({file.path().lexically_relative(folder).generic_string(), {}});
    // A file that cannot be read makes value() throw, so main reports it and no bundle is written.
    contents.push_back(ReadFile(file.path()).value());
  }
  // Only now has contents stopped growing, so its strings stay where they are until the bundle is
  // packed.
  for (std::size_t i = 0; i < entries.size(); ++i) entries[i].content = contents[i];
  if (!WriteFile(out, BundleFile::Pack(name, entries))) throw std::runtime_error("nothing was written");
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 4) throw std::runtime_error("usage: pack OUT NAME FOLDER");
  Pack(arguments[1], arguments[2], arguments[3]);
} catch (const std::exception& error) {
  std::cerr << "pack: " << error.what() << "\n";
  return 1;
}
