/*
 * Loads the two singers once at the start, places them at their anchors and ties them to the beat.
 * Apart from that it swaps the stage of a week in and out under background. ShowWeek and
 * PreviewMap both begin with EndPreview, which stops a running preview and clears what it left, so
 * two previews do not overlap. PreviewMap then runs a routine that downloads the stage, copies it
 * and lines its floor up with the player's singer.
 */
#include "battle/lobby/lobby_stage.h"

#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "engine/assets/assets.h"
#include "engine/motion/tween.h"
#include "selection/weeks/week_songs.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(LobbyStage)

void LobbyStage::Started() { Run(LoadCharactersRoutine()); }

// ---- who dances there ----

static Answer<Ref<Character>> LoadSinger(Look look, Ref<Object> anchor) {
  const LookKind& kind = LookKind::Of(look);
  const auto looks = kind.Looks();
  const CustomObjectResource* usual = looks ? looks->Find(kind.usual) : nullptr;
  const auto chosen = kind.Chosen();
  // A chosen look goes before the usual one. With neither there is nobody to load.
  if (!chosen && !usual) co_return nullptr;
  const CharacterResource resource = chosen ? *chosen : *usual;
  const Ref<Object> art = co_await resource.Load();
  // Checked after the wait, since the anchor may have gone while the art was loading.
  if (!art || !anchor) co_return nullptr;
  Object& made = Object::Copy(*art, anchor.Get());
  made.SetActive(true);
  const Ref<Character> singer = made.Get<Character>();
  if (!singer) co_return nullptr;
  const Vec2 size = made.scale;
  made.scale = {};  // until its art is there
  co_await singer->LoadCharacterResource();
  if (singer) singer->Owner().scale = size;
  co_return singer;
}

Routine LobbyStage::LoadCharactersRoutine() {
  boyfriend = co_await LoadSinger(Look::player, bfPosition);
  girlfriend = co_await LoadSinger(Look::partner, gfPosition);
  if (boyfriend) boyfriend->ResetScale(!boyfriend->isBoyfriendPrefab);
  for (auto& singer : {boyfriend, girlfriend})
    if (singer) bpmTick->Add(singer->Owner());
  Hop();
}

void LobbyStage::Hop() {
  constexpr float height = 1, time = 0.5f;
  for (auto& place : {bfPosition, gfPosition}) {
    // MoveBy is relative, so an earlier hop has to end first. Otherwise this one would start in
    // mid-air and come back to the wrong height.
    Tweens::Finish(place);
    MoveBy(place, {0, height}, time / 2).With(Ease::outQuad).ThereAndBack(1);
  }
}

// ---- a week ----

void LobbyStage::ShowWeek(int week) {
  EndPreview();
  const auto& level = *LevelController::ins;
  ShowWeekSongs(mapText, week);
  mapName->SetText(level.weeks.GetWeekName(week));
  // If the highest local week is 7, week 6 still offers a next one and week 7 does not.
  nextWeek->SetActive(level.weeks.GetMaxWeekLocal() >= week + 1);
  prevWeek->SetActive(week > 1);
}

void LobbyStage::EndPreview() {
  if (preview) preview->Stop();
  // Walks over a copy of the list, because DestroyNow takes children out of the real one.
  for (Object* before : std::vector(background->Children())) before->DestroyNow();
  AssetDeliveryDownload::Instance().UnloadAllCurrentAssets({});
  Assets::ReleaseUnused();
  // A routine that was stopped halfway never gets to hide its own loading circle, so the widgets
  // are put back here.
  circleLoading->SetActive(false);
  previewWeekBtn->SetActive(true);
  card->SetActive(true);
}

void LobbyStage::PreviewMap(int week) {
  EndPreview();
  preview = Run(PreviewMapRoutine(week));
}

Routine LobbyStage::PreviewMapRoutine(int week) {
  circleLoading->SetActive(true);
  previewWeekBtn->SetActive(false);
  const auto& all = LevelController::ins->songs;
  const SongPtrs songs = all.GetWeekSong(week);
  // The first one shows where it is. Later ones may borrow their scenery, and only in the song itself.
  const SongPtr song = songs.empty() ? all.GetSong(week) : songs.front();
  auto& bundles = AssetDeliveryDownload::Instance();
  const Ref<Object> stage = co_await bundles.CheckAndDownloadMap({.song = song, .mode = GameMode::Online});
  circleLoading->SetActive(false);
  // The button returns if no stage came, so that the player can try again.
  previewWeekBtn->SetActive(!stage);
  if (!stage) co_return;
  Object& made = Object::Copy(*stage, background.Get());
  made.SetActive(true);
  Tweens::Finish(bfPosition);  // on whose floor the stage comes to stand
  if (auto map = made.Get<MapData>()) MakeRoom(*map);
  card->SetActive(false);
  Hop();
}

// The stage's own singers go, and its floor comes to where the player's stand.
void LobbyStage::MakeRoom(MapData& map) {
  // The gap between the feet is measured in the world, but position is local to background. With
  // yy at 1.5, a gap of 3 moves the stage by 2.
  const Placement room = background->WorldPlacement();
  if (map.myPlayer)
    map.Owner().position.y += (bfPosition->WorldPlacement().y - map.myPlayer->GetFootPosition().y) / room.yy;
  for (auto& singer : {map.myPlayer, map.opPlayer, map.girlFriendPlayer})
    if (singer) singer->Owner().SetActive(false);
}

}  // namespace quorvel
