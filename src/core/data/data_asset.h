// Records that designers keep as files of their own. One line for each kind tells where they stand:
//
//   static const DataFiles<Skill> skills("skills/");       // each file is one, which others name:
//   "@skills/heal" static const DataFiles<GunsConfig> guns("guns/guns");  // one file with a list: there
//   always is one
//
// The game leaves out the entries that hold a fault, and the log says where it is. CheckData finds all of
// them before.
#pragma once
#include <optional>

#include "core/quorvel.h"
#include "engine/assets/assets.h"
#include "engine/objects/json.h"

namespace quorvel {

// Registers itself, as what has a loader of its own may do.
struct DataKind {
  DataKind(std::string where, ClassInfo& (*info)());
  DataKind(const DataKind&) = delete;

  const std::string where;  // a folder ends with "/"
  ClassInfo& (*const info)();

  bool IsList() const { return !where.ends_with('/'); }
  static const DataKind* Of(const std::string& path);  // none: it holds something else
};

// What is sound of a file. False: that is not enough to use a record that stands by itself.
bool ReadDataFile(const std::string& path, const ClassInfo& info, void* record);

template <class T>
std::shared_ptr<T> ReadDataAsset(const std::string& path) {
  auto record = std::make_shared<T>();
  const DataKind* kind = DataKind::Of(path);
  if (!ReadDataFile(path, T::Class(), record.get()) && !(kind && kind->IsList()))
    throw std::runtime_error("left out");
  return record;
}

template <class T>
struct DataFiles : DataKind, Assets::Loader {
  explicit DataFiles(const std::string& where)
      : DataKind(where, &T::Class), Loader(typeid(T), ReadDataAsset<T>) {}
};

// "there is no items/oyl; did you mean items/oil?"
std::string NoSuchAsset(const std::string& name);

template <class T>
std::optional<T> NamedAsset(std::string_view name) {  // "@rewards/coins"
  if (name.starts_with('@')) name.remove_prefix(1);
  if (!Assets::Has(std::string(name) + ".json")) throw std::runtime_error(NoSuchAsset(std::string(name)));
  const auto named = Assets::Load<T>(std::string(name));
  return named ? std::optional(*named) : std::nullopt;
}

}  // namespace quorvel
