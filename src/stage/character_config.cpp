#include "stage/character_config.h"

#include <algorithm>

#include "core/id_list.h"
#include "core/values/game_config.h"
#include "core/values/player_data.h"

namespace quorvel {

REGISTER(CharacterConfig)
REGISTER(ListCharacterController, LoadListCharacter)

const std::vector<int>& CharacterData::GetInstOffsets(const std::string& songId) const {
  auto own = std::ranges::find(instOffsets, songId, &CharacterSongData::songId);
  return own == instOffsets.end() ? commonInstOffsets : own->instOffsets;
}

void ListCharacterController::LoadListCharacter() {
  if (isLoaded || !characterConfig || !itemPrefab) return;
  UnlockCharacterDefault();
  isLoaded = true;
  for (int index = 0; auto& character : characterConfig->characterData) {
    Object& made = Object::Copy(*itemPrefab, container.Get());
    if (auto item = made.Get<CharacterItem>()) item->SetInfo(index, character);
    ++index;
  }
}

void ListCharacterController::UnlockCharacterDefault() const {
  auto& all = characterConfig->characterData;
  for (auto& id : SplitIds(GameConfig.UNLOCK_CHARACTER_ID_DEFAULT)) {
    auto character = std::ranges::find(all, id, &CharacterData::characterID);
    if (character == all.end()) continue;
    PlayerData::SetCharacterUnlockedById(id, 1);
    if (!character->songIds.empty())
      PlayerData::SetCharacterTestSongUnlocked(character->songIds.front(), id, 1);
  }
}

}  // namespace quorvel
