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

  // Whatever the player has reached, also with songs and looks that this device does not know.
  static std::vector<BackupData> OfAllProgress();
  static std::optional<BackupData> FromPlayerPrefs(const std::string& key);  // none: not stored

  // What the player has got since stays: of two numbers or days the larger one counts, and two lists become
  // one. Only progress is taken: whoever hands on the id of a backup may have written it himself.
  void Restore() const;
  // The same on the device that it has left, where coins, gems and items join those earned since.
  void ComeBack() const;
  void DeleteLocal() const;  // but for the marks of what nobody gets twice

  FIELDS(BackupData, Record, data, key, typeCode)
};

}  // namespace quorvel
