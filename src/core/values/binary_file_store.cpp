#include "core/values/binary_file_store.h"

#include "engine/store/files.h"

namespace quorvel {

// Names may be ids of downloaded songs, so they must not lead anywhere else.
void BinaryFileStore::TakeOver(const std::string& name) {
  const std::string key = KeyOf(name);
  const bool isTaken = Preferences::The().Has(key) || Preferences::The().Has(key + ".damaged");
  if (isTaken || !IsFileName(key)) return;
  if (auto text = ReadFile(DataFolder() / key)) Keep(key, *text);
}

}  // namespace quorvel
