#include "online/client/resource_catalog_cache.h"

#include <algorithm>

#include "online/client/application_server.h"

namespace quorvel {

REGISTER(ResourceCatalogCache)

static std::optional<GameResourceType> TypeOf(Look look) {
  switch (look) {
    case Look::player: return GameResourceType::character;
    case Look::partner: return GameResourceType::girlFriend;
    case Look::opponent: return GameResourceType::opponent;
    case Look::notes: return GameResourceType::note;
    case Look::stage: return GameResourceType::stage;
    default: return {};
  }
}

static std::vector<std::string> CloudIds(const ResourceCatalogPage& page) {
  std::vector<std::string> ids;
  for (auto& resource : page.resources)
    if (resource.isCloud) ids.push_back(resource.id);
  return ids;
}

bool ResourceCatalogCache::IsLoaded(Look look) const {
  if (!TypeOf(look) || !ApplicationServerHost::Server()) return true;
  const auto page = pages.find(look);
  return page != pages.end() && page->second.IsListLoaded && page->second.IsDetailLoaded &&
         page->second.AreCharactersLoaded;
}

void ResourceCatalogCache::Load(Look look, const Then& onSuccess, const Then& onFailed) {
  if (IsLoaded(look)) return onSuccess();
  IApplicationServer& server = *ApplicationServerHost::Server();
  auto take = [=, self = Ref<ResourceCatalogCache>(this)](auto keep) {
    return [=](const auto& answer) {
      if (!self) return;
      keep(*self, answer);
      self->Load(look, onSuccess, onFailed);
    };
  };
  const ResourceCatalogPage& page = pages[look];
  if (!page.IsListLoaded)
    server.GetGameResource({BattleGameConfiguration::PlayerId(), *TypeOf(look)},
                           take([=](auto& cache, auto& answer) { cache.TakeList(look, answer.resources); }),
                           onFailed);
  else if (!page.IsDetailLoaded)
    server.GetGameResourceDetail(GetGameResourceDetailRequest(*TypeOf(look)),
                                 take([=](auto& cache, auto& answer) {
                                   cache.pages[look].details = answer.detail;
                                   cache.pages[look].IsDetailLoaded = true;
                                 }),
                                 onFailed);
  else  // who cannot be had now is asked for when the list opens again
    server.GetCloudCharacterById(
        CloudIds(page), take([](auto& cache, auto& answer) { cache.TakeCharacters(answer.characters); }),
        onSuccess);
}

void ResourceCatalogCache::TakeList(Look look, const std::vector<GameResources>& resources) {
  ResourceCatalogPage& page = pages[look];
  page.resources = resources;
  page.IsListLoaded = true;
  page.AreCharactersLoaded = look != Look::player || (page.AreCharactersLoaded && CloudIds(page).empty());
  for (auto& resource : resources) LookKind::Of(look).Unlock(resource.id);
}

static CustomObjectResource LookOf(const SongCharacter& character) {
  CustomObjectResource look;
  look.id = character.characterId;
  look.assetId = character.assetId;
  look.characterName = character.name;
  look.iconSprite = character.avatarUrl;
  look.prefabFolder = "characters";
  look.cloudAssetUrl = character.assetBundleUrl;
  return look;
}

void ResourceCatalogCache::TakeCharacters(const std::vector<SongCharacter>& characters) {
  std::vector<CustomObjectResource> singers;
  for (auto& character : characters)
    if (!character.IsDefault()) singers.push_back(LookOf(character));
  LookKind::Of(Look::player).Receive(singers);
  pages[Look::player].AreCharactersLoaded = true;
}

}  // namespace quorvel
