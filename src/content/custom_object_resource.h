// Looks that the player can choose for parts of the play screen, such as its countdown or its health bar.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

// What a look that is still closed asks for; NONE leaves it to its place in the list.
ENUM(UnlockType, NONE, BY_ADS, BY_COIN, BY_GEM, BY_EVENT)

struct CustomObjectResource : Record {
  std::string id;  // of its template, too
  std::string characterName;
  std::string iconSprite;      // a picture, loaded when a list shows it
  std::string prefabFolder;    // where its template stands
  bool canUnlockByAds = true;  // otherwise only events give it away
  UnlockType unlockType = UnlockType::NONE;
  int price = 0;

  Answer<Ref<Object>> Load() const;  // its template, or none

  FIELDS(CustomObjectResource, Record, id, characterName, iconSprite, prefabFolder, canUnlockByAds,
         unlockType, price)
};

// All looks of one kind. The first is the one that everybody has.
struct BaseCustomObjectCollection : Asset, Record {
  std::vector<CustomObjectResource> collection;

  const CustomObjectResource* Find(const std::string& id) const;  // in capitals or not; may be none
  // Those that chance may still open. The prefix is that of the kind, under which open ones are remembered.
  std::vector<const CustomObjectResource*> GetAdUnlockableLocked(const std::string& prefix) const;

  FIELDS(BaseCustomObjectCollection, Record, collection)
};

// Gives every look that says no more its way to be opened: a gem, coins and a short break take turns.
void AssignUnlockTypes(std::vector<CustomObjectResource>& looks);

}  // namespace quorvel
