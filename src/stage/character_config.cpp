#include "stage/character_config.h"

#include <algorithm>

#include "catalogue/catalogue_file.h"
#include "core/data/data_check.h"
#include "core/id_list.h"
#include "core/values/game_config.h"
#include "core/values/player_data.h"

namespace quorvel {

REGISTER(CharacterConfig)
REGISTER(ListCharacterController, LoadListCharacter)

static const TemplateRule songs([](const Object& prototype) -> std::string {
  const auto config = prototype.Get<CharacterConfig>();
  const auto catalogue = config ? LoadCatalogue("SongDataCharacterTest") : nullptr;
  if (!catalogue) return "";
  std::vector<std::string> known;
  for (auto& song : catalogue->listSong) known.push_back(song.id);
  for (auto& singer : config->characterData)
    for (auto& id : singer.songIds)
      if (std::ranges::find(known, id) == known.end()) return "songIds: " + DataRules::NoSuch(id, known);
  return "";
});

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
