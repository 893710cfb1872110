/*
 * Turns the ids kept for the three roles into singers, and keeps new choices. Reading takes the id
 * from MainStorage and looks it up in the role's collection; choosing takes an id from the same
 * collection and keeps it under the role's key.
 */
#include "content/selected_character_resource.h"

#include "core/main_storage.h"
#include "engine/assets/assets.h"

namespace quorvel {

// Each character has its own switch, which is on until a number below 1 is kept for it.
bool CharacterSelection::IsVoiceEnabled() const { return Kept<int>("CharacterVoice" + resource_.id, 1) > 0; }

static std::shared_ptr<BaseCustomObjectCollection> Collection(const std::string& role) {
  return Assets::Load<BaseCustomObjectCollection>("characters/collections/" + role);
}

// An id from the player's files counts only when the game knows it.
static CharacterSelection Select(const std::string& role, const std::string& id) {
  const auto all = Collection(role);
  const auto* found = all ? all->Find(id) : nullptr;
  // The selection gets its own copy of the resource, so it does not depend on the collection
  // staying loaded.
  return found ? CharacterSelection(*found) : CharacterSelection();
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

static bool Choose(const std::string& role, const std::string& key, int index) {
  const auto all = Collection(role);
  // With fewer than two there is no real choice, so the kept id stays as it is.
  if (!all || all->collection.size() < 2) return false;
  // With three singers, index 4 chooses the one at place 1.
  Keep(key, all->collection[std::size_t(index) % all->collection.size()].id);
  return true;
}

bool SelectedCharacterResource::RandomBoyfriendSelect(int index) {
  return Choose("boyfriends", "InUseCharacter", index);
}
bool SelectedCharacterResource::RandomOPSelect(int index) {
  return Choose("opponents", "OP-InUseCharacter", index);
}
bool SelectedCharacterResource::RandomGirlfriendSelect(int index) {
  return Choose("girlfriends", "GF-InUseCharacter", index);
}

}  // namespace quorvel
