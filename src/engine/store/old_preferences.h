// The database in which earlier versions kept the preferences.
#pragma once
#include "preferences.h"

namespace engine {

// All that can be read of it; nothing is written. Empty when there is none.
std::map<std::string, Preferences::Value> ReadOldPreferences(const std::filesystem::path& file);

}  // namespace engine
