#include "core/values/kept_values.h"

#include "engine/objects/log.h"
#include "engine/store/files.h"

namespace quorvel {

void PutAside(const std::string& key, const std::string& reason) {
  const std::string aside =
      NameForDamaged(key, [](const std::string& name) { return Preferences::The().Has(name); });
  LogError("the stored " + key + " cannot be read (" + reason + "): kept as " + aside + ", starting anew");
  Keep(aside, Kept<std::string>(key));
  Preferences::The().Delete(key);
}

}  // namespace quorvel
