/*
 * Plays the music of the current stage while its page is the one on top, and brings the menu music
 * back afterwards. Follow starts a load or lets go of the stage, and Load passes the result to
 * Play or GoBack.
 */
#include "selection/weeks/week_music.h"

#include "catalogue/level_controller.h"
#include "core/sounds/audio_manager2.h"
#include "stage/map_data.h"
#include "ui/scenes/scene_controller.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(WeekMusic)

void WeekMusic::Enabled() {
  Screens::changed.Add(this, [this] { Follow(); });
}

// A song begins with the stage that is there.
void WeekMusic::Disabled() {
  // If the owner itself is still active, something above it was switched off, and stage and music
  // are kept.
  const bool goesWithScene = Owner().IsActive();
  if (goesWithScene) return;
  LevelController::ins->LetGoOfMapData();
  GoBack();
}

// Below another screen the music goes on, but the stage makes room.
void WeekMusic::Follow() {
  // An earlier load is stopped first, so that it cannot start its music after a newer choice.
  if (load_) load_->Stop();
  if (Screens::Cover() == Owner().Get<Page>())
    load_ = Run(Load());
  else
    LevelController::ins->LetGoOfMapData();
}

Routine WeekMusic::Load() {
  const Ref<Object> stage = co_await LevelController::ins->LoadMapData();
  if (Owner().InParents<SceneController>()->IsLeaving()) co_return;
  stage ? Play(*stage) : GoBack();
}

void WeekMusic::Play(const Object& stage) {
  const auto map = stage.Get<MapData>();
  auto& music = AudioManager2::Instance();
  if (!map || !map->musicInst) return GoBack();
  // Going from one week to the next must not store the first week's clip as that of the menus.
  if (music.ChosenBgm() != ofWeek_) ofMenus_ = music.ChosenBgm();
  ofWeek_ = map->musicInst;
  music.PlayBGMusicTemp(ofWeek_, true, map->bpm);
}

void WeekMusic::GoBack() {
  auto& music = AudioManager2::Instance();
  // If something else has been chosen meanwhile, it is left playing.
  if (ofWeek_ && music.ChosenBgm() == ofWeek_) music.PlayBGMusic(ofMenus_, true);
  ofWeek_ = nullptr;
}

}  // namespace quorvel
