#include "play/hits.h"

#include <algorithm>

#include "core/debug_log.h"
#include "core/setting_controller.h"
#include "economy/active_boosts.h"
#include "engine/driver/engine.h"
#include "play/health_bar.h"
#include "play/lane_input.h"
#include "play/lucky_items.h"
#include "play/note_object.h"
#include "play/song_screen.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

Hits::Hits(GameController& game) : input(std::make_unique<TappedLanes>(game)), game_(game) {}
Hits::~Hits() = default;

// ==== which note ====

static float HalfBox() { return GameConfig.DEFAULT_BOX_SIZE / 2; }
// How far its last part that can be touched lies behind its middle.
static float Tail(const BoxBase& note) { return std::max(HalfBox(), note.sizeY - HalfBox()); }
static bool IsFree(const BoxBase& note, bool asLong, bool forEnd) {
  return note.IsForHands() && note.IsMustTouch() && (!note.isTouched || (asLong && !forEnd));
}
static bool IsBeside(Vec2 position, const BoxBase& note, float reach) {
  return note.boxPosition.x - reach <= position.x && position.x <= note.boxPosition.x + reach;
}

bool Hits::IsTouchInBoxArea(Vec2 position, const BoxBase& note, bool asLong, bool forEnd) const {
  float past = note.Way().Past(note.boxPosition.y, position.y);
  return IsFree(note, asLong, forEnd) && IsBeside(position, note, BoxBase::SIZE_X) && -HalfBox() <= past &&
         past <= Tail(note);
}

bool Hits::IsTouchOnBox(Vec2 position, const BoxBase& note, bool asLong, bool forEnd) const {
  float past = note.Way().Past(note.boxPosition.y, position.y);
  float reach = GameConfig.OFFSET_BOX_TOUCHED * game_.scoring.GetJudgementScale();
  return IsFree(note, asLong, forEnd) && IsBeside(position, note, BoxBase::SIZE_X + BoxBase::EXTRA_X) &&
         -reach <= past && past <= std::max(reach, Tail(note));
}

bool Hits::IsBoxPassTouchArea(const BoxBase& note) const {
  float past = note.Way().Past(note.boxPosition.y, game_.GetPerfectAreaPosition(note.isNoteDownToUp).y);
  return past > GameConfig.OFFSET_BOX_TOUCHED * game_.scoring.GetJudgementScale() + Tail(note);
}

bool Hits::IsBoxTouchLine(const BoxBase& note) const {
  float line = game_.GetPerfectAreaPosition(note.isNoteDownToUp).y;
  return std::abs(note.boxPosition.y - line) <= GameConfig.OFFSET_BOX_TOUCHED;
}

// Those right under the finger, or else those that it may have meant; the best one first.
Hits::BoxRefs Hits::GetBoxTouched(Vec2 position, bool longOnly, bool forEnd) const {
  const bool upward = game_.lanes.IsUpward(position.y);
  const Vec2 onLine{position.x, game_.GetPerfectAreaPosition(upward).y};
  BoxRefs found;
  auto search = [&](auto&& meets) {
    for (auto& note : game_.notes.Alive())
      if (note && note->isNoteDownToUp == upward && (note->IsLongNote() || !longOnly) && meets(*note))
        found.push_back(note);
  };
  search([&](auto& note) { return game_.IsTouchInBoxArea(onLine, note, note.IsLongNote(), forEnd); });
  if (found.empty() && !forEnd)
    search([&](auto& note) {
      return !note.isMustTouchExactly && game_.IsTouchOnBox(onLine, note, note.IsLongNote(), false);
    });
  std::ranges::stable_sort(found, {}, [](auto& note) {
    return std::pair(note->priorityCheckTouch, -note->Way().Past(note->boxPosition.y, 0));
  });
  return found;
}

int Hits::GetLanePress(float x, bool upward) const {
  int nearest = -1;
  float least = 0;
  const auto targets = game_.GetDefaultBoxPos(upward, false);
  for (int lane = 0; lane < int(targets.size()); ++lane) {
    float distance = std::abs(Lanes::WhereIs(targets[std::size_t(lane)]).x - x);
    if (nearest >= 0 && distance >= least) continue;
    nearest = lane;
    least = distance;
  }
  return nearest;
}

// ==== a press on a note ====

void Hits::HandleTouchOnNote(BoxBase& note, Vec2 touchPoint) {
  if (game_.IsPressLine(touchPoint) && note.IsForHands()) note.touchedBox();
}

void Hits::HandleLongTouchedOnNote(BoxBase& note) {
  float line = game_.GetPerfectAreaPosition(note.isNoteDownToUp).y;
  if (note.canTouchLong) note.longTouchedBox(note.Way().Past(note.boxPosition.y, line));
}

void Hits::SetVoices(float volume) {
  if (game_.musicController && game_.musicController->musicPlayer)
    game_.musicController->musicPlayer->SetVolume(true, volume);
}

// The voice comes back with the first note that is hit.
void Hits::TruePressButton(bool isOpponent) {
  Ref<Character> singer;
  if (game_.mapData && game_.mapData->HasVoicePlayer())
    singer = isOpponent ? game_.mapData->CurrentOpPlayer() : game_.mapData->CurrentMyPlayer();
  if (!singer || !singer->IsVoiceEnabled()) SetVoices(1);
  if (!isOpponent && SettingController::isVibration) Vibrate(0.02f);
}

void Hits::HandleTouchSuccessNote(BoxBase& note) {
  if (note.isOpponent) return game_.health.TakeEnemyDamage();
  lastHitNoteTag = note.noteTag;
  if (game_.healthBar) game_.healthBar->Increase(1);
}

// ==== a press on nothing ====

void Hits::HandleTouch(Vec2 position, const Objects& taken, bool moved) {
  if (!game_.IsPressLine(position)) return;
  const bool upward = game_.lanes.IsUpward(position.y);
  const int lane = game_.GetLanePress(position.x, upward);
  const Vec2 onLine{position.x, game_.GetPerfectAreaPosition(upward).y};
  if (LuckyItems::ins && LuckyItems::ins->HandleTouch(onLine, upward))
    return game_.PlayTouchAnim(lane, upward);
  if (!taken.empty()) return;
  // Tapping along while there is nothing to hit costs nothing, nor does trying while the first lessons wait.
  const bool isLesson = game_.flow.gameState == GameState::PAUSE_TUTORIAL;
  if (moved || isLesson || !game_.notes.HasPlayerNoteOnScreen()) return game_.PlayTouchAnimMiss(lane, upward);
  game_.scoring.card.AddPressedLane(lane);
  // A note that has just gone by will be a miss of its own.
  if (lane >= 0 && !HasMissedNoteInTouchArea()) game_.MissPressButton(lane, upward);
}

bool Hits::HasMissedNoteInTouchArea() const {
  return std::ranges::any_of(game_.notes.Alive(), [&](auto& note) {
    return note && IsFree(*note, false, false) && game_.IsBoxPassTouchArea(*note);
  });
}

void Hits::MissPressButton(int lane, bool reversed) {
  game_.PlayTouchAnimMiss(lane, reversed);
  if (ActiveBoosts::Has(BoostType::GhostTap)) return;
  if (LuckyItems::ins && LuckyItems::ins->IsNotLoseHpWhenTouchWrong()) return;
  deathCause.gameOverReason = GameOverReason::WRONG_NOTE;
  deathCause.wrongTouchedLane = lane;
  game_.ProcessMiss(lane, int(game_.health.damageReceivedWhenPressWrongNote), lastHitNoteTag);
}

// ==== misses ====

void Hits::MissNote(int lane, int damage, const std::string& noteTag) {
  deathCause.gameOverReason = GameOverReason::MISS_NOTE;
  game_.ProcessMiss(lane, damage, noteTag);
}

void Hits::ProcessMiss(int lane, int damage, const std::string& noteTag) {
  game_.scoring.CountMiss();  // before it hurts: the last one belongs to the result, too
  game_.health.DecreaseHP(float(damage), 0);
  if (game_.mapData)
    for (auto& singer : game_.mapData->GetMyPlayer(noteTag)) singer->MissNote(lane);
  SetVoices(0);
  onMissOrWrongTapBox(nullptr);
  game_.scoring.OnUpdateAccuracy();
}

void Hits::AutoPlay() {
  DebugLog::Log("AUTO PLAY");
  SetAutoPlay(true);
}

void Hits::SetAutoPlay(bool on) {
  GameConfig.AUTO_PLAY = on;
  if (game_.gameUI) game_.gameUI->UpdateScoreInfo();
}

// ==== what keeps touches away ====

bool Hits::IsPointInColliders(const Colliders& colliders, Vec2 point) {
  return std::ranges::any_of(colliders, [&](auto& collider) {
    if (!collider) return false;
    Rect area = collider->Bounds();
    return area.x < point.x && point.x < area.x + area.width && area.y < point.y &&
           point.y < area.y + area.height;
  });
}

void Hits::ClearBlockers() {
  touchDownBlockers.clear();
  touchUpBlockers.clear();
}

}  // namespace quorvel
