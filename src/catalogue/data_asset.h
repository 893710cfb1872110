// Loads records that designers keep as files of their own: one line for each kind.
//
//   static const Assets::Loader guns(typeid(GunsConfig), ReadDataAsset<GunsConfig>);
#pragma once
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

}  // namespace quorvel
