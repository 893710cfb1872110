#include "play/hits.h"

#include <algorithm>

#include "charts/event_handler.h"
#include "core/debug_log.h"
#include "core/values/setting_controller.h"
#include "economy/active_boosts.h"
#include "engine/driver/engine.h"
#include "lanes/note_object.h"
#include "play/health_bar.h"
#include "play/lucky_items.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

// ==== which note ====

static float HalfBox() { return GameConfig.DEFAULT_BOX_SIZE / 2; }
// How far its last part that can be touched lies behind its middle. What is held already is held to its end.
static float Tail(const BoxBase& note) {
  return note.canTouchLong ? note.sizeY : std::max(HalfBox(), note.sizeY - HalfBox());
}
static bool IsFree(const BoxBase& note) {
  return note.IsForHands() && note.IsMustTouch() && (!note.isTouched || note.IsLongNote());
}
static bool IsBeside(Vec2 position, const BoxBase& note, float reach) {
  return std::abs(position.x - note.boxPosition.x) <= reach * std::abs(note.board->size);
}

bool Hits::IsTouchInBoxArea(Vec2 position, const BoxBase& note) {
  const float past = note.Way().Past(note.boxPosition.y, position.y);
  return IsFree(note) && IsBeside(position, note, BoxBase::SIZE_X) && -HalfBox() <= past &&
         past <= Tail(note);
}

bool Hits::IsTouchOnBox(Vec2 position, const BoxBase& note) const {
  const float past = note.Way().Past(note.boxPosition.y, position.y);
  const float reach = GameConfig.OFFSET_BOX_TOUCHED * game_.scoring.GetJudgementScale();
  return IsFree(note) && IsBeside(position, note, BoxBase::SIZE_X + BoxBase::EXTRA_X) && -reach <= past &&
         past <= std::max(reach, Tail(note));
}

bool Hits::IsBoxPassTouchArea(const BoxBase& note) const {
  return note.PastLine() > GameConfig.OFFSET_BOX_TOUCHED * game_.scoring.GetJudgementScale() + Tail(note);
}

bool Hits::IsBoxTouchLine(const BoxBase& note) const {
  return std::abs(note.PastLine()) <= GameConfig.OFFSET_BOX_TOUCHED;
}

// Those right under the finger, or else those that it may have meant. Keys and buttons mean one lane.
Hits::BoxRefs Hits::GetBoxTouched(const Press& press, bool longOnly) const {
  Vec2 onLine = game_.ToPerfectLinePosition(press);
  const float movedSince = (game_.notes.SongTime() - press.songTime) * game_.notes.speed.boxSpeed;
  onLine.y = press.board->Way().Beyond(onLine.y, movedSince);
  const bool isFinger = press.finger != Press::noFinger;
  BoxRefs found;
  auto search = [&](auto&& meets) {
    for (auto& note : game_.notes.Alive())
      if (note && !note->isMissHandled && note->board == press.board &&
          (isFinger || note->lane == press.lane) && (note->IsLongNote() || !longOnly) && meets(*note))
        found.push_back(note);
  };
  search([&](auto& note) { return IsTouchInBoxArea(onLine, note); });
  if (found.empty())
    search([&](auto& note) { return !note.isMustTouchExactly && IsTouchOnBox(onLine, note); });
  std::ranges::stable_sort(found, {},
                           [](auto& note) { return std::pair(note->priorityCheckTouch, -note->PastLine()); });
  return found;
}

// ==== a note is taken ====

// The stage may have plans of its own for a note. Then the game's usual answer is left out.
static bool StageAnswers(NoteEventKind kind, const BoxBase& note) {
  auto handler = JOV::EventHandler::ins;
  return handler && handler->HandleEvent(kind, {note.animIndex, note.noteTag, !note.isOpponent});
}

static Hit HitOf(BoxBase& note, Hit::Kind kind, float songTime) {
  return {.kind = kind,
          .board = note.board,
          .lane = note.lane,
          .note = note,
          .isOpponent = note.isOpponent,
          .songTime = songTime,
          .judgement = note.judgement,
          .pieces = note.Pieces(),
          .held = note.TotalTouchedNotes()};
}

void Hits::Take(BoxBase& note, float songTime) {
  Hit hit = HitOf(note, Hit::taken, songTime);
  const bool isForHands = note.IsForHands();
  game_.TruePressButton(note.isOpponent);
  if (isForHands) {
    game_.PlayBoxTouchedEffectText(hit);
    note.judgement = hit.judgement;
    if (!note.IsLongNote()) game_.scoring.Pay(hit);
    game_.scoring.OnUpdateAccuracy();
  }
  if (StageAnswers(NoteEventKind::TOUCHED_NOTE, note))
    deathCause = {GameOverReason::HURT_NOTE, hit};
  else
    game_.HandleTouchSuccessNote(hit);
  // Before it is sung: a hold goes on with its splash.
  if (isForHands && hit.judgement == Judgement::PERFECT) game_.addTouchEffect(note, true);
  note.Sing();
  if (!isForHands) return;
  game_.camera.Answer(note.lane);
  game_.onHit(hit);
}

void Hits::End(BoxBase& note) {
  if (!note.IsForHands()) return;
  Hit hit = HitOf(note, Hit::ended, game_.notes.SongTime());
  game_.scoring.Pay(hit);
  if (!hit.isOpponent) game_.health.HealByLongNote(BoxBase::calculateLength(note.heldLength) - 1);
  game_.onHit(hit);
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

void Hits::HandleTouchSuccessNote(const Hit& hit) {
  if (hit.isOpponent) return game_.health.TakeEnemyDamage();
  if (hit.note) lastHitNoteTag = hit.note->noteTag;
  if (game_.healthBar) game_.healthBar->Increase(1);
}

// ==== a press on nothing ====

void Hits::HandleTouch(const Press& press, bool hasTaken, bool moved) {
  if (!game_.IsPressLine(press)) return;
  const Board& board = *press.board;
  if (LuckyItemManager::ins && LuckyItemManager::ins->HandleTouch(game_.ToPerfectLinePosition(press), board))
    return game_.PlayTouchAnim(board, press.lane);
  if (hasTaken) return;
  // Tapping along while there is nothing to hit costs nothing, nor does trying while the first lessons wait.
  const bool isLesson = game_.flow.gameState == GameState::PAUSE_TUTORIAL;
  if (moved || isLesson || !game_.notes.HasPlayerNoteOnScreen(board))
    return game_.PlayTouchAnimMiss(board, press.lane);
  const bool isOpponent = !board.IsForHands(false);
  game_.scoring.CardOf(isOpponent).AddPressedLane(press.lane);
  // A note that has just gone by will be a miss of its own.
  if (press.lane < 0 || HasMissedNoteInTouchArea(board)) return;
  const Hit hit{.kind = Hit::wrongPress,
                .board = press.board,
                .lane = press.lane,
                .isOpponent = isOpponent,
                .songTime = press.songTime,
                .damage = int(game_.health.damageReceivedWhenPressWrongNote)};
  game_.MissPressButton(hit);
  game_.onHit(hit);
}

bool Hits::HasMissedNoteInTouchArea(const Board& board) const {
  return std::ranges::any_of(game_.notes.Alive(), [&](auto& note) {
    return note && note->board.Get() == &board && !note->isTouched && IsFree(*note) &&
           (note->isMissHandled || IsBoxPassTouchArea(*note));
  });
}

void Hits::MissPressButton(const Hit& hit) {
  game_.PlayTouchAnimMiss(*hit.board, hit.lane);
  if (ActiveBoosts::Has(BoostType::GhostTap)) return;
  if (LuckyItemManager::ins && LuckyItemManager::ins->IsNotLoseHpWhenTouchWrong()) return;
  deathCause = {GameOverReason::WRONG_NOTE, hit};
  game_.ProcessMiss(hit);
}

// ==== misses ====

void Hits::Miss(BoxBase& note) {
  if (StageAnswers(NoteEventKind::MISS_NOTE, note)) return;
  Hit hit = HitOf(note, Hit::missed, game_.notes.SongTime());
  hit.damage = int(game_.health.damageReceivedWhenMissNote);
  if (hit.damage <= 0) hit.damage = note.IsLongNote() ? BoxBase::calculateLength(note.sizeY) : 1;
  game_.PlayTouchAnimMiss(*note.board, note.lane);
  game_.MissNote(hit);
  note.onMiss();
  game_.onHit(hit);
}

void Hits::MissNote(const Hit& hit) {
  deathCause = {GameOverReason::MISS_NOTE, hit};
  game_.ProcessMiss(hit);
}

void Hits::ProcessMiss(const Hit& hit) {
  game_.scoring.CountMiss(hit);  // before it hurts: the last one belongs to the result, too
  if (!hit.isOpponent) game_.health.DecreaseHP(float(hit.damage), 0);
  const std::string& tag = hit.note ? hit.note->noteTag : lastHitNoteTag;
  if (game_.mapData)
    for (auto& singer : hit.isOpponent ? game_.mapData->GetOpPlayer(tag) : game_.mapData->GetMyPlayer(tag))
      singer->MissNote(hit.lane);
  SetVoices(0);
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

void Hits::PushObjectPreventTouchDown(const Ref<Collider>& collider) {
  if (std::ranges::find(touchDownBlockers, collider) == touchDownBlockers.end())
    touchDownBlockers.push_back(collider);
}

bool Hits::IsPointInColliders(const Colliders& colliders, Vec2 point) {
  return std::ranges::any_of(colliders, [&](auto& collider) {
    if (!collider) return false;
    Rect area = collider->Bounds();
    return area.x < point.x && point.x < area.x + area.width && area.y < point.y &&
           point.y < area.y + area.height;
  });
}

}  // namespace quorvel
