// A stored value on its way to a backup and back.
#pragma once
#include <optional>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

// The kinds of values, by the numbers that backups hold.
namespace TypeCode {
enum : int { Int16 = 7, Int32 = 9, Int64 = 11, Float = 13, Text = 18 };
}

struct BackupData : Record {
  std::string data, key;
  int typeCode = TypeCode::Text;

  static std::optional<BackupData> FromPlayerPrefs(const std::string& key, int typeCode);  // none: not stored
  void Restore() const;
  void DeleteLocal() const;

  FIELDS(BackupData, Record, data, key, typeCode)
};

// Adds the value of a key, if there is one.
void AddStored(std::vector<BackupData>& entries, const std::string& key, int typeCode = TypeCode::Int32);

}  // namespace quorvel
