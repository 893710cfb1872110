/*
 * Spells modes for keys, and moves stored values that cannot be read to another key.
 */
#include "core/values/kept_values.h"

#include "core/modes.h"
#include "engine/objects/log.h"
#include "engine/store/files.h"

namespace quorvel {

std::string KeyPart(GameMode mode) { return std::string(NameOf(mode)); }

void PutAside(const std::string& key, const std::string& reason) {
  const std::string aside =
      NameForDamaged(key, [](const std::string& name) { return Preferences::The().Has(name); });
  LogError("the stored " + key + " cannot be read (" + reason + "): kept as " + aside + ", starting anew");
  // Copied before the delete, after which there would be no text left to keep.
  Keep(aside, Kept<std::string>(key));
  Preferences::The().Delete(key);
}

}  // namespace quorvel
