// What a list of looks is about: where they are written down, which one is in use and which are open to the
// player, and how one of them is shown outside a song. It stands beside the CharacterSelect that shows them.
#pragma once
#include "content/custom_object_resource.h"
#include "engine/objects/object.h"

namespace quorvel {

class BaseObjectListController : public Component {
 public:
  std::vector<CustomObjectResource> BuildCollection() const;  // with what each of them asks for

  bool IsUnlocked(const std::string& id) const;
  bool Unlock(const std::string& id);  // false: it was open before
  std::string InUse() const;
  virtual void UseCell(const std::string& id);
  virtual void SetupPreviewObject(Object& /*look*/) {}

  // Under which the player's choice is remembered, and where the looks are listed.
  std::string selectId, collectionResourcePath;

  FIELDS(BaseObjectListController, Component, selectId, collectionResourcePath)

 protected:
  std::string Usual() const;  // the one that everybody has
};

}  // namespace quorvel
