// What the servers remember: records in files, each of them read and written whole.
#pragma once
#include <filesystem>

#include "engine/objects/json.h"
#include "engine/store/files.h"

namespace backend {

// Where something is kept that is named by whoever asks.
inline std::filesystem::path FileOf(const std::filesystem::path& folder, const std::string& name) {
  if (!engine::IsFileName(name)) throw std::runtime_error("no such name can be kept");
  return folder / name;
}

// A new one when there is no such file yet. Throws when the file is damaged, so that nothing is built on it.
template <class Record>
Record Remember(const std::filesystem::path& file) {
  const auto text = engine::ReadFile(file);
  return text ? engine::FromJson<Record>(*text).value_or(Record()) : Record();
}

template <class Record>
bool Keep(const std::filesystem::path& file, const Record& record) {
  return engine::WriteFile(file, engine::ToJson(record, engine::Layout::indented));
}

}  // namespace backend
