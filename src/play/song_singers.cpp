#include "play/song_singers.h"

#include "content/resource_loader.h"
#include "core/main_storage.h"
#include "play/game_controller.h"
#include "stage/map_data.h"

namespace quorvel {

namespace {

struct Choice {
  bool (*isMade)();
  CharacterSelection (*selection)();
};
const Choice choices[] = {  // by CharacterRole
    {MainStorage::IsCustomCharacterInUse, SelectedCharacterResource::Boyfriend},
    {MainStorage::IsCustomOpponentInUse, SelectedCharacterResource::Opponent},
    {MainStorage::IsCustomGirlfriendInUse, SelectedCharacterResource::Girlfriend}};

}  // namespace

Ref<Character> SongSingers::Main(CharacterRole role) const {
  return (*game_.mapData).*MapData::Of(role).main;
}

void SongSingers::Show(CharacterRole role, bool on) {
  if (auto singer = Main(role)) singer->Owner().SetActive(on);
}

void SongSingers::Hide() {
  for (auto role : {CharacterRole::Boyfriend, CharacterRole::Opponent, CharacterRole::Girlfriend})
    Show(role, false);
}

Routine SongSingers::Load(CharacterRole role, Ref<MapData> others) {
  if (!Main(role)) co_return;
  if (choices[int(role)].isMade() && game_.mapData->isAllowChangeCharacter)
    co_await LoadChosen(role);
  else if (Ref<Character> other = others ? (*others).*MapData::Of(role).main : nullptr)
    game_.mapData->ChangeCharacterInfo(*Main(role), *other, role);
  for (auto singer : Characters((*game_.mapData).*MapData::Of(role).all))
    if (singer) co_await singer->LoadCharacterResource();
  Show(role, true);
}

Routine SongSingers::LoadChosen(CharacterRole role) {
  const CharacterSelection selection = choices[int(role)].selection();
  Routine load = selection.Load();
  while (co_await load.Next())
    if (auto* loaded = load.Item<LoadedResult>())
      co_await PlaceLoadedCharacter(role, loaded->As<Object>(), selection);
}

Routine SongSingers::PlaceLoadedCharacter(CharacterRole role, Ref<Object> loaded,
                                          CharacterSelection selection) {
  if (!loaded || !loaded->Get<Character>()) co_return;
  Ref<Object> copy = Object::Copy(*loaded, &game_.mapData->Owner());
  copy->scale = {};  // not to be seen before it stands in its place
  co_await copy->Get<Character>()->LoadCharacterResource();
  game_.mapData->ChangeCharacterInfo(*Main(role), *copy->Get<Character>(), role);
  Main(role)->characterResource = selection;
}

bool SongSingers::MatchCharacterName(const std::string& wanted, const Character& singer) {
  return Character::GetCharacterName(singer.Owner().name) == wanted;
}

void SongSingers::DebugChangeCharacter() {
  if (isDebugRandomCharacters) {
    MainStorage::ClearCharactersInUse();
  } else {
    Log("Random character index " + std::to_string(debugCharacterIndex++));
    SelectedCharacterResource::RandomBoyfriendSelect(debugCharacterIndex);
    SelectedCharacterResource::RandomGirlfriendSelect(debugCharacterIndex);
    SelectedCharacterResource::RandomOPSelect(debugCharacterIndex);
  }
  isDebugRandomCharacters = !isDebugRandomCharacters;
  game_.ReloadScene();
}

}  // namespace quorvel
