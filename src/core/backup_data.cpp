#include "core/backup_data.h"

#include <fmt/format.h>

#include "core/base_storage.h"

namespace quorvel {

std::optional<BackupData> BackupData::FromPlayerPrefs(const std::string& key, int typeCode) {
  if (!Preferences::The().Has(key)) return {};
  BackupData entry;
  entry.data = std::visit([](const auto& value) { return fmt::format("{}", value); },
                          BaseStorage::GetValue(key, typeCode));
  entry.key = key;
  entry.typeCode = typeCode;
  return entry;
}

void BackupData::Restore() const {
  if (!data.empty()) BaseStorage::SetValueFromText(key, data, typeCode);
}

void BackupData::DeleteLocal() const { Preferences::The().Delete(key); }

}  // namespace quorvel
