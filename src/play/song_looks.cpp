#include "play/song_looks.h"

#include <algorithm>

#include "engine/objects/log.h"
#include "engine/objects/template.h"
#include "engine/widgets/rect_transform.h"
#include "play/combo_text_effect.h"
#include "play/game_controller.h"
#include "play/health_bar.h"
#include "play/song_screen.h"
#include "play/text_score_bonus_effect.h"
#include "stage/map_data.h"

namespace quorvel {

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
  hasChosenCountdown = look && stage;
  if (hasChosenCountdown) stage->introAsset = Take(*look);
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
