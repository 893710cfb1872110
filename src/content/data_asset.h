// Loads records that designers keep as files of their own: one line for each kind.
//
//   static const Assets::Loader guns(typeid(GunsConfig), ReadDataAsset<GunsConfig>);
//
// With a FromText that asks NamedAsset, other files may name such a record instead of writing it out.
#pragma once
#include <optional>

#include "core/quorvel.h"
#include "engine/assets/assets.h"
#include "engine/objects/json.h"

namespace quorvel {

template <class T>
std::shared_ptr<Asset> ReadDataAsset(const std::string& path) {
  auto record = std::make_shared<T>();
  FromJson(T::Class(), record.get(), Assets::Read(path + ".json"));
  return record;
}

template <class T>
std::optional<T> NamedAsset(std::string_view name) {  // "@rewards/coins"
  if (name.starts_with('@')) name.remove_prefix(1);
  const auto named = Assets::Load<T>(std::string(name));
  return named ? std::optional(*named) : std::nullopt;
}

}  // namespace quorvel
