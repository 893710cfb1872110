// Sections of the player's progress, over the preferences.
#pragma once
#include "core/values/kept_values.h"

namespace quorvel {

// A section holds nothing itself: every value is a key of the preferences.
class BaseStorage {
 public:
  template <class T>  // int, float or text
  static T GetValueOrDefault(const std::string& key, const T& missing) {
    return Kept(key, missing);
  }
  static void SetValue(const std::string& key, Preferences::Value value) { Keep(key, std::move(value)); }
  static void DeleteKey(const std::string& key) { Preferences::The().Delete(key); }
};

}  // namespace quorvel
