#include "play/song_singers.h"

#include <algorithm>

#include "content/look_kinds.h"
#include "core/debug_log.h"
#include "engine/objects/log.h"
#include "play/game_controller.h"
#include "stage/map_data.h"

namespace quorvel {

static const LookKind& KindOf(CharacterRole role) {
  const Look kinds[] = {Look::player, Look::opponent, Look::partner};  // by CharacterRole
  return LookKind::Of(kinds[int(role)]);
}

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
  if (KindOf(role).IsCustomInUse() && game_.mapData->isAllowChangeCharacter)
    co_await LoadChosen(role);
  else if (Ref<Character> other = others ? (*others).*MapData::Of(role).main : nullptr)
    game_.mapData->ChangeCharacterInfo(*Main(role), *other, role);
  co_await Enter(role);
}

Routine SongSingers::LoadGuest(CharacterRole role, std::optional<CharacterResource> guest) {
  if (!Main(role)) co_return;
  if (guest && game_.mapData->isAllowChangeCharacter) {
    co_await PlaceLoadedCharacter(role, co_await guest->Load(), *guest);
    guest->LetGo();  // or those of all foes of an evening would stay
  }
  co_await Enter(role);
}

Routine SongSingers::LoadGuest(CharacterRole role, Ref<Object> guest) {
  if (!Main(role)) co_return;
  co_await PlaceLoadedCharacter(role, guest, std::nullopt);
  co_await Enter(role);
}

Routine SongSingers::Enter(CharacterRole role) {
  for (auto singer : Characters((*game_.mapData).*MapData::Of(role).all))
    if (singer) co_await singer->LoadCharacterResource();
  Show(role, true);
}

Routine SongSingers::LoadChosen(CharacterRole role) {
  const std::optional<CharacterResource> resource = KindOf(role).Chosen();
  const Ref<Object> loaded = co_await KindOf(role).Load();
  if (loaded && resource) co_await PlaceLoadedCharacter(role, loaded, *resource);
}

Routine SongSingers::PlaceLoadedCharacter(CharacterRole role, Ref<Object> loaded,
                                          std::optional<CharacterResource> resource) {
  if (!loaded || !loaded->Get<Character>()) co_return;
  Ref<Object> copy = Object::Copy(*loaded, &game_.mapData->Owner());
  copy->scale = {};  // not to be seen before it stands in its place
  co_await copy->Get<Character>()->LoadCharacterResource();
  if (!copy->Get<Character>()->HasArt()) {
    LogError(copy->name + " cannot be seen; the stage keeps its own singer");
    copy->DestroyNow();
    co_return;
  }
  game_.mapData->ChangeCharacterInfo(*Main(role), *copy->Get<Character>(), role);
  Main(role)->characterResource = resource;
}

// The one at that place, counted round and round.
static void Choose(const LookKind& kind, int index) {
  const auto all = kind.Looks();
  if (all && all->collection.size() > 1)
    kind.Use(all->collection[std::size_t(index) % all->collection.size()].id);
}

void SongSingers::DebugChangeCharacter() {
  if (!isDebugRandomCharacters) Log("Random character index " + std::to_string(debugCharacterIndex++));
  for (auto role : {CharacterRole::Boyfriend, CharacterRole::Opponent, CharacterRole::Girlfriend})
    isDebugRandomCharacters ? KindOf(role).Reset() : Choose(KindOf(role), debugCharacterIndex);
  isDebugRandomCharacters = !isDebugRandomCharacters;
  game_.ReloadScene();
}

// ---- what charts plan for them ----

void SongSingers::PlayAnimation(const JOV::NoteEventItem& item) {
  const std::string &name = item.mappingEventData1, &who = item.mappingEventData2;
  DebugLog::Log("Anim to play: ", name, " character ", who);
  const int type = Character::GetCharacterType(who);
  const auto role = type == 0 || type == 2 ? CharacterRole(type) : CharacterRole::Opponent;
  auto singer = Main(game_.mapData->Now(role));
  if (!singer) return LogWarning("Can not find character to play animation");
  singer->PlayAnimationByName(name);
}

bool SongSingers::MatchCharacterName(const std::string& wanted, const Character& singer) {
  return Character::GetCharacterName(singer.Owner().name) == wanted;
}

void SongSingers::ChangeCharacter(const JOV::NoteEventItem& item) {
  const int type = Character::GetCharacterType(item.mappingEventData1);
  const std::string wanted = Character::GetCharacterName(item.mappingEventData2);
  if (type < 0 || type > int(CharacterRole::Girlfriend)) return;
  const auto role = CharacterRole(type);
  DebugLog::Log("Auto Change_Character: ", item.mappingEventData1, " to ", wanted, " Char type ",
                NameOf(role));

  const auto former = Main(game_.mapData->Now(role));
  if (!former || MatchCharacterName(wanted, *former)) return;
  auto& all = (*game_.mapData).*MapData::Of(game_.mapData->Now(role)).all;
  if (std::ranges::find(all, former) == all.end()) all.push_back(former);
  const auto found =
      std::ranges::find_if(all, [&](auto& singer) { return singer && MatchCharacterName(wanted, *singer); });
  if (found == all.end()) return DebugLog::Log("Can not find character name ", wanted);
  const auto singer = *found;
  singer->Owner().SetActive(true);
  singer->SetAlpha(former->GetAlpha());
  former->Owner().SetActive(false);
  game_.mapData->ChangeInMap(role, singer->Owner());
}

}  // namespace quorvel
