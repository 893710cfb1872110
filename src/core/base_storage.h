// Sections of the player's progress, over the preferences.
#pragma once
#include "core/backup_data.h"
#include "core/kept_values.h"

namespace quorvel {

// A section holds nothing itself: every value is a key of the preferences.
class BaseStorage {
 public:
  virtual ~BaseStorage() = default;
  virtual std::vector<BackupData> GetBackupData() const { return {}; }

  template <class T>  // int, float or text
  static T GetValueOrDefault(const std::string& key, const T& missing) {
    return Kept(key, missing);
  }
  static void SetValue(const std::string& key, Preferences::Value value) { Keep(key, std::move(value)); }
  static void DeleteKey(const std::string& key) { Preferences::The().Delete(key); }

  // For values that come and go as texts. What is no number counts as 0.
  static Preferences::Value GetValue(const std::string& key, int typeCode);
  static void SetValueFromText(const std::string& key, const std::string& text, int typeCode);
};

}  // namespace quorvel
