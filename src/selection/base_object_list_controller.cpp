#include "selection/base_object_list_controller.h"

#include "core/player_data.h"
#include "engine/assets/assets.h"

namespace quorvel {

REGISTER(BaseObjectListController)

std::vector<CustomObjectResource> BaseObjectListController::BuildCollection() const {
  auto all = Assets::Load<BaseCustomObjectCollection>(collectionResourcePath);
  if (!all) return {};
  auto looks = all->collection;
  AssignUnlockTypes(looks);
  return looks;
}

std::string BaseObjectListController::Usual() const {
  auto all = Assets::Load<BaseCustomObjectCollection>(collectionResourcePath);
  return all && !all->collection.empty() ? all->collection.front().id : "";
}

bool BaseObjectListController::IsUnlocked(const std::string& id) const {
  return id == Usual() || PlayerData::IsCharacterUnlocked(selectId, id);
}

bool BaseObjectListController::Unlock(const std::string& id) {
  if (IsUnlocked(id)) return false;
  PlayerData::SetCharacterUnlocked(selectId, id, 1);
  return true;
}

std::string BaseObjectListController::InUse() const {
  return Kept<std::string>(selectId + "InUseCharacter", Usual());
}

void BaseObjectListController::UseCell(const std::string& id) { Keep(selectId + "InUseCharacter", id); }

}  // namespace quorvel
