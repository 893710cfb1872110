#include "content/remote_config.h"

#include "core/kept_values.h"
#include "core/read_number.h"

namespace quorvel {

std::string RemoteConfig::GetRemoteString(const std::string& key, const std::string& otherwise) {
  const auto value = Kept<std::string>(key);
  return value.empty() ? otherwise : value;
}

int RemoteConfig::GetRemoteInt(const std::string& key, int otherwise) {
  return ReadNumber<int>(Kept<std::string>(key)).value_or(otherwise);
}

}  // namespace quorvel
