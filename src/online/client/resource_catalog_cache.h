// What the application server knows of the player's looks: which are theirs, and singers that no game brings
// along. It is asked once a run for each kind, when its list first opens:
//
//   const bool isThere = co_await ResourceCatalogCache::Instance().Load(Look::notes);
//
// Whatever it tells counts as the player's own from then on (content/look_kinds.h).
#pragma once
#include <map>

#include "content/look_kinds.h"
#include "core/singleton.h"
#include "online/client/application_server_records.h"

namespace quorvel {

struct ResourceCatalogPage {
  bool IsListLoaded = false, IsDetailLoaded = false, AreCharactersLoaded = false;
  std::vector<GameResources> resources;
  std::vector<GameResourceDetail> details;  // what they cost where players share them
};

class ResourceCatalogCache : public Singleton<ResourceCatalogCache> {
 public:
  // Without a server, or for a kind that it does not know, there is nothing to ask.
  bool IsLoaded(Look look) const;
  // One question after the other. False: one has failed; whoever tries again goes on with that one.
  Answer<bool> Load(Look look);
  void InvalidateList(Look look = Look::player) { pages[look].IsListLoaded = false; }  // there is a new one
  void Win(const SongCharacter& singer);  // of an event, which alone can tell what they look like

  const ResourceCatalogPage& GetPage(Look look) { return pages[look]; }

 private:
  void TakeList(Look look, const std::vector<GameResources>& resources);
  void TakeCharacters(Look look, const std::vector<SongCharacter>& characters);

  std::map<Look, ResourceCatalogPage> pages;

  FIELDS(ResourceCatalogCache, Component)
};

}  // namespace quorvel
