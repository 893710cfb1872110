/*
 * Asks the application server in up to three steps what looks of a kind the player has: the list,
 * the details, and the singers behind cloud ids. Each step has its own flag on the page of that
 * kind, so Load skips what has already arrived and resumes at the step that failed. What arrives
 * is unlocked or received through LookKind. Win adds a singer directly and marks the list as
 * outdated, which makes the next Load ask for it anew.
 */
#include "online/client/resource_catalog_cache.h"

#include <algorithm>

#include "online/client/application_server.h"

namespace quorvel {

REGISTER(ResourceCatalogCache)

static std::optional<GameResourceType> TypeOf(Look look) {
  // A kind without a counterpart gives nothing, and IsLoaded then reports it as loaded.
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
  if (!TypeOf(look) || GameConfig.IS_ENABLE_ONLINE_MODE == 0) return true;
  const auto page = pages.find(look);
  return page != pages.end() && page->second.IsListLoaded && page->second.IsDetailLoaded &&
         page->second.AreCharactersLoaded;
}

Answer<bool> ResourceCatalogCache::Load(Look look) {
  if (IsLoaded(look)) co_return true;
  // There is a value here: IsLoaded has already returned true for kinds without one.
  const GameResourceType type = *TypeOf(look);
  // The reference stays valid across the waits, because a std::map does not move its elements when
  // others are added.
  ResourceCatalogPage& page = pages[look];
  if (!page.IsListLoaded) {
    const auto list = co_await Ask(ApplicationServerHost::Server().GetGameResource,
                                   {BattleGameConfiguration::PlayerId(), type});
    if (!list) co_return false;
    TakeList(look, list->resources);
  }
  if (!page.IsDetailLoaded) {
    const auto details = co_await Ask(ApplicationServerHost::Server().GetGameResourceDetail,
                                      GetGameResourceDetailRequest(type));
    if (!details) co_return false;
    page.details = details->detail;
    page.IsDetailLoaded = true;
  }
  // A failure here does not make Load fail. The flag stays false, so the next Load asks for the
  // singers alone.
  if (!page.AreCharactersLoaded)  // who cannot be had now is asked for when the list opens again
    if (const auto singers =
            co_await Ask(ApplicationServerHost::Server().GetCloudCharacterById, CloudIds(page)))
      TakeCharacters(look, singers->characters);
  co_return true;
}

void ResourceCatalogCache::TakeList(Look look, const std::vector<GameResources>& resources) {
  ResourceCatalogPage& page = pages[look];
  page.resources = resources;
  page.IsListLoaded = true;
  // Must be read before the next line overwrites the flag.
  const bool isAsked = look == Look::player && !page.AreCharactersLoaded;  // once, also about nobody
  // Other kinds have no singers to wait for. For singers the step counts as done if no id is from
  // the cloud, except that the player's kind is still asked the first time. When a renewed list
  // brings a cloud id, the flag turns false again and the singers are fetched.
  page.AreCharactersLoaded = !LookKind::Of(look).IsSinger() || (CloudIds(page).empty() && !isAsked);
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

void ResourceCatalogCache::Win(const SongCharacter& singer) {
  LookKind::Of(Look::player).Receive({LookOf(singer)});
  // Only the list is outdated; the details that were loaded stay.
  InvalidateList();
}

void ResourceCatalogCache::TakeCharacters(Look look, const std::vector<SongCharacter>& characters) {
  std::vector<CustomObjectResource> singers;
  for (auto& character : characters)
    if (!character.IsDefault()) singers.push_back(LookOf(character));
  LookKind::Of(look).Receive(singers);
  // Set even if only default singers came, or the question would be repeated each time.
  pages[look].AreCharactersLoaded = true;
}

}  // namespace quorvel
