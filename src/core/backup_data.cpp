/*
 * Copies a stored preference into a record of key, text and type code, and writes it back from
 * there. The code has to travel with the text, because it decides as what type the value is stored
 * again.
 */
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
  // An empty text is not written, so the key keeps what it holds.
  if (!data.empty()) BaseStorage::SetValueFromText(key, data, typeCode);
}

void BackupData::DeleteLocal() const { Preferences::The().Delete(key); }

void AddStored(std::vector<BackupData>& entries, const std::string& key, int typeCode) {
  if (auto entry = BackupData::FromPlayerPrefs(key, typeCode)) entries.push_back(*entry);
}

}  // namespace quorvel
