#include "content/selected_character_resource.h"

#include <algorithm>

#include "content/resource_loaders.h"
#include "core/main_storage.h"
#include "engine/assets/assets.h"
#include "engine/objects/json.h"

namespace quorvel {

static const Assets::Loader collections(typeid(CharacterResourceCollection), [](const std::string& path) {
  auto collection = std::make_shared<CharacterResourceCollection>();
  FromJson(CharacterResourceCollection::Class(), collection.get(), Assets::Read(path + ".json"));
  return collection;
});

static std::vector<CharacterResource> Collection(const std::string& name) {
  auto found = Assets::Load<CharacterResourceCollection>("characters/collections/" + name);
  return found ? found->characterResources : std::vector<CharacterResource>();
}

// ---- one singer ----

static Routine LoadTemplate(std::string id) {
  ResourcesFolderLoader loader("characters/" + id);
  Routine load = loader.LoadObject();
  while (co_await load.Next())
    if (auto* loaded = load.Item<LoadedResult>()) co_yield *loaded;
}

Routine CharacterSelection::Load() const {
  return resource_.id.empty() ? Routine() : LoadTemplate(resource_.id);
}

bool CharacterSelection::IsVoiceEnabled() const { return Kept<int>("CharacterVoice" + resource_.id, 1) > 0; }

// ---- whom the player has chosen ----

// An id from the player's files counts only when the game knows it.
static CharacterSelection Select(const std::string& collection, const std::string& id) {
  const auto all = Collection(collection);
  const auto found = std::ranges::find(all, id, &CharacterResource::id);
  return found == all.end() ? CharacterSelection() : CharacterSelection(*found);
}

CharacterSelection SelectedCharacterResource::Boyfriend() {
  return Select("boyfriends", MainStorage::GetCharacterInUse());
}
CharacterSelection SelectedCharacterResource::Opponent() {
  return Select("opponents", MainStorage::GetOpponentInUse());
}
CharacterSelection SelectedCharacterResource::Girlfriend() {
  return Select("girlfriends", MainStorage::GetGirlfriendInUse());
}

static bool Choose(const std::string& collection, const std::string& role, int index) {
  const auto all = Collection(collection);
  if (all.size() < 2) return false;
  Keep(role + "InUseCharacter", all[std::size_t(index) % all.size()].id);
  return true;
}

bool SelectedCharacterResource::RandomBoyfriendSelect(int index) { return Choose("boyfriends", "", index); }
bool SelectedCharacterResource::RandomOPSelect(int index) { return Choose("opponents", "OP-", index); }
bool SelectedCharacterResource::RandomGirlfriendSelect(int index) {
  return Choose("girlfriends", "GF-", index);
}

}  // namespace quorvel
