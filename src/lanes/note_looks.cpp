/*
 * Dresses a song's notes, targets and touch effects. LoadNoteSkin() waits for the chosen theme,
 * puts its targets on the boards, makes copies of the note templates and then paints both with the
 * player's dyes, which they share as the same materials. Rows of targets are changed in
 * PutTargets(), which carries over places and extras from the old row. NoteField makes its notes
 * from the templates left in the game, so notes made before a change keep the look they had.
 */
#include "lanes/note_looks.h"

#include <algorithm>

#include "charts/lanes.h"
#include "charts/stage_records.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "lanes/board.h"
#include "lanes/lane_game_controller.h"
#include "lanes/note_colors.h"
#include "lanes/note_object.h"
#include "lanes/tap_area_controller.h"
#include "lanes/touch_effect.h"
#include "play/song_looks.h"
#include "play/song_view.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

Routine NoteLooks::LoadTouchEffectSkin() {
  const Ref<TouchEffect> look = co_await LoadChosen<TouchEffect>(LookKind::Of(Look::hits));
  if (!look || !game_.mapData) co_return;
  const Ref<Object> own = game_.mapData->tapEffect = game_.looks.Take(look->Owner());
  // Written on the templates of this moment; TakeNotes() puts other copies in their place, so the
  // order of the two matters.
  for (auto& note : {game_.boxSquarePrefab, game_.boxSquareLongPrefab})
    if (auto box = note ? note->Get<BoxBase>() : nullptr) box->touchEffPrefab = own;
}

Routine NoteLooks::LoadNoteSkin() {
  Ref<NoteThemeData> theme = co_await LoadChosen<NoteThemeData>(LookKind::Of(Look::notes));
  if (theme && !theme->IsWhole()) {
    LogError(theme->Owner().Path() + " lacks a tap area or a note; the usual ones stay");
    theme = nullptr;
  }
  if (!game_.mapData) co_return;
  TakeTargets(theme);
  TakeNotes(theme);
  // The running colours belong to the dyes of the last look and must end even when nothing is
  // painted anew.
  if (colorsGoRound_) colorsGoRound_->Stop();
  // A stage that brings its own short note keeps that note's colours unless a theme was chosen.
  if (theme || !game_.mapData->shortNote) Paint(LookKind::Of(Look::notes).InUse());
  for (auto& board : game_.boards)
    for (auto& row : {board->line, board->tapArea}) game_.musicController->Add(row);
  ResetTapAreaLayer();
  game_.SetTapAreaTransparent();
}

// A chosen look takes the place of the stage's own targets, unless those are of a special kind. What the
// stage has hung on them stays.
void NoteLooks::TakeTargets(const Ref<NoteThemeData>& theme) {
  const MapData& stage = *game_.mapData;
  for (auto& board : game_.boards) {
    if (!board->hasTargets) continue;
    const bool isFirst = board == game_.boards.front();
    // The perfect area serves the boards after the first; without one they share the tap area.
    Ref<Object> own = !isFirst && stage.perfectArea ? stage.perfectArea : stage.tapArea;
    // Takes back what an earlier song has put there; if none has, the scene's own targets stay as
    // they are.
    if (!own && !theme && hasOtherTargets_) own = game_.gDefaultTapArea;
    for (auto row : {&Board::line, &Board::tapArea}) {
      if (!((*board).*row)) continue;
      if (own) PutTargets(*board, row, *own);
      // Asked after the stage's row has been put in. An ordinary one then gives way to the theme,
      // and what hangs on it moves along.
      const bool isSpecial = own && !((*board).*row)->Get<TapAreaController>();
      if (theme && !isSpecial) PutTargets(*board, row, *theme->tapArea);
    }
  }
}

bool NoteLooks::IsInUse(const Object& targets) const {
  return std::ranges::any_of(game_.boards, [&](auto& board) {
    return board->line.Get() == &targets || board->tapArea.Get() == &targets;
  });
}

void NoteLooks::PutTargets(Board& board, Ref<Object> Board::*row, Object& look) {
  const Ref<Object> before = board.*row;
  // One object cannot stand in two rows, so a look in use is copied.
  Object& now = TakePlace(IsInUse(look) ? Object::Copy(look, before->Parent()) : look, *before);
  now.name = before->name;
  const std::vector<Object*> old = before->Children(), targets = now.Children();
  for (std::size_t lane = 0; lane < std::min({old.size(), targets.size(), std::size_t(Lanes::count)}); ++lane)
    targets[lane]->position.x = old[lane]->position.x;
  // Has to happen before the old row is destroyed, or its extras would go with it. The list is a
  // copy, which the change of parents does not disturb.
  if (auto theirs = before->Get<TapAreaController>())
    for (Object* child : old)
      if (!theirs->IsNoteSprite(*child)) child->SetParent(&now);
  SongView::SetLayerRecursively(now, 0, {});
  if (game_.musicController) {
    game_.musicController->Remove(before);
    game_.musicController->Add(now);
  }
  before->DestroyNow();
  board.*row = now;
  hasOtherTargets_ = true;
}

// Copies, which may be dressed for this song.
void NoteLooks::TakeNotes(const Ref<NoteThemeData>& theme) {
  // Kept once, before the templates are first overwritten; later they are copies made for the last
  // song, whose holder is destroyed below.
  if (!usualShortNote_) usualShortNote_ = game_.boxSquarePrefab;
  if (!usualLongNote_) usualLongNote_ = game_.boxSquareLongPrefab;
  if (notes_) notes_->DestroyNow();
  notes_ = Object::Make("Looks of notes", &game_.Owner());
  notes_->SetActive(false);
  auto take = [&](const Ref<Object>& chosen, const Ref<Object>& stages, const Ref<Object>& usual) {
    const Ref<Object> look = chosen ? chosen : stages ? stages : usual;
    return look ? Ref<Object>(Object::Copy(*look, notes_.Get())) : nullptr;
  };
  const MapData& stage = *game_.mapData;
  game_.boxSquarePrefab = take(theme ? theme->shortNote : nullptr, stage.shortNote, usualShortNote_);
  game_.boxSquareLongPrefab = take(theme ? theme->longNote : nullptr, stage.longNote, usualLongNote_);
}

// Takes the dyes by value: the routine outlives the call to Paint() and needs its own.
static Routine GoRound(NoteDyes dyes) {
  while (true) {
    dyes.GoRound();
    co_await NextFrame();
  }
}

// As the player has painted this look.
void NoteLooks::Paint(const std::string& noteId) {
  const NoteDyes dyes(noteId);
  // Reaches new notes through their templates. The materials are shared, so one turn of the hues
  // recolours notes and targets together.
  for (auto& note : {game_.boxSquarePrefab, game_.boxSquareLongPrefab})
    if (auto box = note ? note->Get<BoxBase>() : nullptr) box->dyes = dyes.ByLane();
  for (auto& board : game_.boards)
    for (auto& row : {board->line, board->tapArea})
      if (auto targets = row ? row->Get<TapAreaController>() : nullptr) targets->Dye(dyes.ByLane());
  if (PlayerData::IsNoteColorChangingEnabled()) colorsGoRound_ = game_.Run(GoRound(dyes));
}

void NoteLooks::ChangeTapArea(Object& look) {
  for (auto& board : game_.boards)
    for (auto row : {&Board::line, &Board::tapArea}) {
      if (!board->hasTargets || !((*board).*row)) continue;
      Object& copy = Object::Copy(look, ((*board).*row)->Parent());
      PutTargets(*board, row, copy);
      copy.scale = look.scale;
    }
  if (game_.isPlaying()) game_.UpdateTapAreaPosition(0);  // they may have been on their way
  ResetTapAreaLayer();
  game_.SetTapAreaTransparent();
}

// Targets that wait for nobody stay in the background, and those under the hands never do.
void NoteLooks::SetTapAreaTransparent() {
  // 155 of 255 is about 0.61. The setting touches only boards that are played; the lines of the
  // others stay at 0.3.
  const float played = SettingController::TapAreaTransparentEnabled ? 155 / 255.f : 1;
  auto show = [](const Ref<Object>& row, float alpha) {
    if (auto targets = row ? row->Get<TapAreaController>() : nullptr) targets->UpdateTransparent(alpha);
  };
  for (auto& board : game_.boards) {
    show(board->line, board->IsPlayed() ? played : 0.3f);
    show(board->tapArea, 1);
  }
}

// Notes pass below the hands.
void NoteLooks::ResetTapAreaLayer() {
  // Lifts a sprite once: an order of 3 becomes 10003, which a second call leaves alone because it
  // is no longer below 5000.
  constexpr int aboveNotes = 10000;
  for (auto& board : game_.boards)
    if (board->tapArea)
      for (auto& sprite : board->tapArea->AllInChildren<Sprite>(true))
        if (sprite->order < aboveNotes / 2) sprite->order += aboveNotes;
}

}  // namespace quorvel
