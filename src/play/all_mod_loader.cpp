#include "play/all_mod_loader.h"

#include "content/resource_loaders.h"
#include "core/texts/text_translator.h"
#include "engine/assets/memory.h"
#include "engine/assets/prepare.h"
#include "engine/objects/log.h"
#include "engine/objects/template.h"
#include "play/game_controller.h"
#include "play/song_view.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "ui/popups/alpha_loading.h"
#include "ui/popups/scene_loading.h"

namespace quorvel {

REGISTER(AllModLoader)

static constexpr float shade = 0.1f;  // seconds in which the change is hidden, and shown

const TimingMap* AllModLoader::At(int index) const {
  return index >= 0 && index < int(listMapId.size()) ? &listMapId[std::size_t(index)] : nullptr;
}

void AllModLoader::Started() { Run(LoadAhead()); }

Routine AllModLoader::LoadAhead() {
  isLoadMapDone = false;
  const int end = currentMapIndex + std::min(mapPoolSize, int(listMapId.size()) - currentMapIndex);
  for (int i = currentMapIndex; i < end; ++i) {
    const std::string path = "maps/" + listMapId[std::size_t(i)].mapId;
    if (listMapId[std::size_t(i)].map) continue;
    TellProgress(i - currentMapIndex, end - currentMapIndex);
    std::vector<std::string> names{path};
    co_await Prepare(std::move(names));
    ResourcesFolderLoader loader(path);
    const Ref<Object> loaded = co_await loader.Load<Object>();
    // Meanwhile its turn may have ended, or the next change has begun to load, too.
    if (i < currentMapIndex || listMapId[std::size_t(i)].map) continue;
    if (!loaded) {
      LogWarning(Owner().name + ": there is no stage " + path + ". Its turn shows none");
      continue;
    }
    Object& made = Object::Copy(*loaded, &Owner());
    made.SetActive(false);
    listMapId[std::size_t(i)].map = made;
  }
  LetGoOfFormer();
  Assets::ReleaseUnused();
  ReturnMemory();
  isLoadMapDone = true;
}

// Only while one waits anyway. Over a song it would lie on the notes.
void AllModLoader::TellProgress(int loaded, int wanted) const {
  if (!SceneLoading::IsShown()) return;
  const std::string& mapId = listMapId[std::size_t(currentMapIndex + loaded)].mapId;
  const std::string name = mapId.substr(mapId.rfind('/') + 1);  // without its folder
  SceneLoading::Instance().ShowCustomLoadingText(
      Translated("Loading map {0} - progress {1}", name, loaded * 100 / wanted));
}

// A stage that stands, or is about to, needs its template: that holds the looks that it names.
void AllModLoader::LetGoOfFormer() const {
  for (auto& former : listMapId) {
    const auto isNeeded = [&](auto& stage) { return stage.map && stage.mapId == former.mapId; };
    if (std::ranges::none_of(listMapId, isNeeded)) Templates::LetGo("maps/" + former.mapId);
  }
}

void AllModLoader::Frame() {
  const auto game = GameController::THIS;
  if (!game || !game->musicController || isChangingMap) return;
  SetCurrentMap();
  const TimingMap* next = GetNextMap();
  if (next && game->GetCurrentTimePlay() > next->time) Run(ChangeMap());
}

Routine AllModLoader::ChangeMap() {
  isChangingMap = true;
  AlphaLoading::Instance().ShowCustomLoadingText("");
  AlphaLoading::Instance().StartLoading(shade);
  co_await RealSeconds(shade);  // a pause may come meanwhile, and nothing must cover its buttons
  if (auto& gone = listMapId[std::size_t(currentMapIndex)].map) gone->DestroyNow();
  ++currentMapIndex;
  isInPlay_ = false;
  SetCurrentMap();
  Run(LoadAhead());
  AlphaLoading::Instance().EndLoading(shade);
  isChangingMap = false;
}

// The glass before the change outlives the scene, and somebody may leave the song just then.
void AllModLoader::Destroyed() {
  if (isChangingMap && AlphaLoading::Exists()) AlphaLoading::Instance().EndLoading(shade);
  for (auto& stage : listMapId) Templates::LetGo("maps/" + stage.mapId);
}

bool AllModLoader::IsCurrentLoaded() const {
  const TimingMap* current = GetCurrentMap();
  return isLoadMapDone || (current && current->map);
}

// Behind everything that stands there.
void AllModLoader::SetCurrentMap() {
  const auto game = GameController::THIS;
  const TimingMap* current = GetCurrentMap();
  if (isInPlay_ || !game || !game->mapData || !game->musicController || !current || !current->map) return;
  Log("All mod load map " + current->mapId);
  Object& map = *current->map;
  const auto stage = map.Get<MapData>();
  if (stage) map.SetParent(game->background.Get());
  map.SetSiblingIndex(0);
  map.SetActive(true);
  SongView::SetLayerRecursively(map, SongView::mapLayer, {});
  if (stage) TakeSingers(*game, *stage);
  game->AddTick(*game->mapData);
  game->musicController->Add(map);
  isInPlay_ = true;
}

void AllModLoader::TakeSingers(GameController& game, const MapData& from) {
  MapData& stage = *game.mapData;
  for (auto role : {CharacterRole::Boyfriend, CharacterRole::Opponent, CharacterRole::Girlfriend}) {
    const Ref<Character> singer = from.*MapData::Of(role).main;
    const auto& slot = MapData::Of(stage.Now(role));
    if (singer || role == CharacterRole::Girlfriend) stage.*slot.main = stage.*slot.active = singer;
  }
  if (from.textScoreBonusEffect) stage.textScoreBonusEffect = from.textScoreBonusEffect;
  stage.tapEffect = from.tapEffect;
  stage.animCustomGameOver = from.animCustomGameOver;
  stage.singersChanged();
}

}  // namespace quorvel
