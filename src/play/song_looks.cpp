#include "play/song_looks.h"

#include <algorithm>

#include "charts/stage_records.h"
#include "content/look_kinds.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "engine/objects/log.h"
#include "engine/objects/template.h"
#include "engine/widgets/rect_transform.h"
#include "lanes/note_colors.h"
#include "lanes/note_object.h"
#include "lanes/tap_area_controller.h"
#include "lanes/touch_effect.h"
#include "play/combo_text_effect.h"
#include "play/game_controller.h"
#include "play/health_bar.h"
#include "play/song_screen.h"
#include "play/text_score_bonus_effect.h"
#include "stage/map_data.h"

namespace quorvel {

// ==== what the player has chosen ====

// Without the component that makes it one, a look is of no use.
template <class T>
static Answer<Ref<T>> LoadChosen(LookKind kind) {
  const Ref<Object> look = co_await kind.Load();
  const Ref<T> found = look ? look->Get<T>() : nullptr;
  if (look && !found) LogError(look->Path() + " cannot be used as a look; the usual one stays");
  co_return found;
}

// A copy, which stays when the template goes.
Ref<Object> SongLooks::Take(const Object& look) {
  if (!taken_) {
    taken_ = Object::Make("Looks", &game_.Owner());
    taken_->SetActive(false);
  }
  return Object::Copy(look, taken_.Get());
}

Routine SongLooks::LoadCountDownSkin(Ref<MapData> stage) {
  if (taken_) taken_->DestroyNow();  // those of the song before
  const Ref<Object> look = co_await LookKind::Of(Look::countdown).Load();
  if (look && stage) stage->introAsset = Take(*look);
}

Routine SongLooks::LoadTouchEffectSkin() {
  const Ref<TouchEffect> look = co_await LoadChosen<TouchEffect>(LookKind::Of(Look::hits));
  if (!look || !game_.mapData) co_return;
  const Ref<Object> own = game_.mapData->tapEffect = Take(look->Owner());
  for (auto& note : {game_.boxSquarePrefab, game_.boxSquareLongPrefab})
    if (auto box = note ? note->Get<BoxBase>() : nullptr) box->touchEffPrefab = own;
}

Routine SongLooks::LoadComboTextSkin(Ref<MapData> stage) {
  const Ref<TextScoreBonusEffect> look = co_await LoadChosen<TextScoreBonusEffect>(LookKind::Of(Look::words));
  if (look && stage) stage->textScoreBonusEffect = Take(look->Owner());
}

Routine SongLooks::LoadComboTurnTextSkin() {
  Ref<ComboTextEffect> look = co_await LoadChosen<ComboTextEffect>(LookKind::Of(Look::turns));
  const Ref<Object> stages = game_.mapData ? game_.mapData->comboTextEachTurnEffect : nullptr;
  if (!look && stages) look = stages->Get<ComboTextEffect>();
  if (!look && hasOtherTurnText_) look = Templates::Load("hud/turn-combo").Get<ComboTextEffect>();
  const Ref<ComboTextEffect> before = game_.comboTextEffectEachTurn;
  if (!look || !before) co_return;
  hasOtherTurnText_ = true;
  game_.comboTextEffectEachTurn = TakePlace(look->Owner(), before->Owner()).Get<ComboTextEffect>();
  before->Owner().DestroyNow();
}

// ==== notes and their targets ====

Routine SongLooks::LoadNoteSkin() {
  Ref<NoteThemeData> theme = co_await LoadChosen<NoteThemeData>(LookKind::Of(Look::notes));
  if (theme && !theme->IsWhole()) {
    LogError(theme->Owner().Path() + " lacks a tap area or a note; the usual ones stay");
    theme = nullptr;
  }
  if (!game_.mapData) co_return;
  TakeTargets(theme);
  TakeNotes(theme);
  if (colorsGoRound_) colorsGoRound_->Stop();
  if (theme || !game_.mapData->shortNote) Paint(LookKind::Of(Look::notes).InUse());
  for (auto& board : game_.boards)
    for (auto& row : {board->line, board->tapArea}) game_.musicController->Add(row);
  ResetTapAreaLayer();
  game_.SetTapAreaTransparent();
}

// A chosen look takes the place of the stage's own targets, unless those are of a special kind. What the
// stage has hung on them stays.
void SongLooks::TakeTargets(const Ref<NoteThemeData>& theme) {
  const MapData& stage = *game_.mapData;
  for (auto& board : game_.boards) {
    const bool isFirst = board == game_.boards.front();
    Ref<Object> own = !isFirst && stage.perfectArea ? stage.perfectArea : stage.tapArea;
    if (!own && !theme && hasOtherTargets_) own = game_.gDefaultTapArea;
    for (auto row : {&Board::line, &Board::tapArea}) {
      if (!((*board).*row)) continue;
      if (own) PutTargets(*board, row, *own);
      const bool isSpecial = own && !((*board).*row)->Get<TapAreaController>();
      if (theme && !isSpecial) PutTargets(*board, row, *theme->tapArea);
    }
  }
}

bool SongLooks::IsInUse(const Object& targets) const {
  return std::ranges::any_of(game_.boards, [&](auto& board) {
    return board->line.Get() == &targets || board->tapArea.Get() == &targets;
  });
}

void SongLooks::PutTargets(Board& board, Ref<Object> Board::*row, Object& look) {
  const Ref<Object> before = board.*row;
  Object& now = TakePlace(IsInUse(look) ? Object::Copy(look, before->Parent()) : look, *before);
  now.name = before->name;
  const std::vector<Object*> old = before->Children(), targets = now.Children();
  for (std::size_t lane = 0; lane < std::min({old.size(), targets.size(), std::size_t(Lanes::count)}); ++lane)
    targets[lane]->position.x = old[lane]->position.x;
  if (auto theirs = before->Get<TapAreaController>())
    for (Object* child : old)
      if (!theirs->IsNoteSprite(*child)) child->SetParent(&now);
  Lanes::SetLayerRecursively(now, 0, {});
  if (game_.musicController) {
    game_.musicController->Remove(before);
    game_.musicController->Add(now);
  }
  before->DestroyNow();
  board.*row = now;
  hasOtherTargets_ = true;
}

// Copies, which may be dressed for this song.
void SongLooks::TakeNotes(const Ref<NoteThemeData>& theme) {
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

static Routine GoRound(NoteDyes dyes) {
  while (true) {
    dyes.GoRound();
    co_await NextFrame();
  }
}

// As the player has painted this look.
void SongLooks::Paint(const std::string& noteId) {
  const NoteDyes dyes(noteId);
  for (auto& note : {game_.boxSquarePrefab, game_.boxSquareLongPrefab})
    if (auto box = note ? note->Get<BoxBase>() : nullptr) box->dyes = dyes.ByLane();
  for (auto& board : game_.boards)
    for (auto& row : {board->line, board->tapArea})
      if (auto targets = row ? row->Get<TapAreaController>() : nullptr) targets->Dye(dyes.ByLane());
  if (PlayerData::IsNoteColorChangingEnabled()) colorsGoRound_ = game_.Run(GoRound(dyes));
}

void SongLooks::ChangeTapArea(Object& look) {
  for (auto& board : game_.boards)
    for (auto row : {&Board::line, &Board::tapArea}) {
      if (!((*board).*row)) continue;
      Object& copy = Object::Copy(look, ((*board).*row)->Parent());
      PutTargets(*board, row, copy);
      copy.scale = look.scale;
    }
  if (game_.isPlaying()) game_.UpdateTapAreaPosition(0);  // they may have been on their way
  ResetTapAreaLayer();
  game_.SetTapAreaTransparent();
}

// Targets that wait for nobody stay in the background, and those under the hands never do.
void SongLooks::SetTapAreaTransparent() {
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
void SongLooks::ResetTapAreaLayer() {
  constexpr int aboveNotes = 10000;
  for (auto& board : game_.boards)
    if (board->tapArea)
      for (auto& sprite : board->tapArea->AllInChildren<Sprite>(true))
        if (sprite->order < aboveNotes / 2) sprite->order += aboveNotes;
}

// ==== bars ====

Routine SongLooks::LoadHealthBarSkin(Ref<MapData> stage) {
  const Ref<HealthBar> look = co_await LoadChosen<HealthBar>(LookKind::Of(Look::bar));
  if (look && stage) stage->healthBarCustom = look->Owner();
  if (stage && stage->healthBarCustom) game_.ReplaceHealthBar(*stage->healthBarCustom);
}

void SongLooks::PutTimeBar(Object& look) {
  const Ref<Object> before = game_.timeBar;
  game_.timeBar = TakePlace(look, *before);
  if (game_.gameUI) game_.gameUI->ReplacePart(*before, *game_.timeBar);
  before->DestroyNow();
}

// A health bar may have a place for it.
void SongLooks::ApplyCustomTimeBar() {
  if (!game_.timeBar) return;
  if (game_.mapData && game_.mapData->timeBarCustom) PutTimeBar(*game_.mapData->timeBarCustom);
  const Ref<Object> place = game_.healthBar ? game_.healthBar->timeBarTransformPosition : nullptr;
  if (!place) return;
  Object& bar = *game_.timeBar;
  const Placement in = bar.Parent()->WorldPlacement().Inverse();
  const Vec2 way = in(place->WorldPlacement().Origin().Flat()) - in(bar.WorldPlacement().Origin().Flat());
  bar.position.x += way.x;
  bar.position.y += way.y;
}

Object& TakePlace(Object& look, const Object& of) {
  const bool isTemplate = look.IsBelow(World::The().Templates());
  Object& place = isTemplate ? Object::Copy(look, of.Parent()) : look;
  place.SetParent(of.Parent());
  place.SetSiblingIndex(of.SiblingIndex());
  place.position = of.position;
  place.scale = of.scale;
  place.SetActive(of.IsActive());
  auto mine = place.Get<RectTransform>(), theirs = of.Get<RectTransform>();
  if (!mine || !theirs) return place;
  mine->anchorMin = theirs->anchorMin;
  mine->anchorMax = theirs->anchorMax;
  return place;
}

}  // namespace quorvel
