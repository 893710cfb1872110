#include "play/hits.h"

#include <algorithm>

#include "charts/event_handler.h"
#include "core/debug_log.h"
#include "core/values/setting_controller.h"
#include "economy/active_boosts.h"
#include "engine/driver/engine.h"
#include "play/game_controller.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/lucky_items.h"
#include "play/scoring.h"
#include "play/song_screen.h"
#include "play/stage_camera.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

// ==== a note is met ====

void Hits::Take(Hit hit) {
  wrongPresses_ = 0;
  game_.TruePressButton(hit.isOpponent);
  game_.PlayBoxTouchedEffectText(hit);
  if (!hit.isLong) game_.scoring.Pay(hit);
  game_.scoring.OnUpdateAccuracy();
  Feel(hit);
  game_.SingNote(hit);
  game_.camera.MoveCameraForLane(hit.lane);
  game_.onHit(hit);
}

void Hits::Sing(const Hit& hit) {
  game_.TruePressButton(hit.isOpponent);
  Feel(hit);
  game_.SingNote(hit);
}

void Hits::End(Hit hit) {
  hit.kind = Hit::ended;
  game_.scoring.Pay(hit);
  if (!hit.isOpponent) game_.health.HealByLongNote(Health::OfHold(hit.held) - 1);
  game_.onHit(hit);
}

// The stage may have plans of its own for a note. Then the game's usual answer is left out.
static bool StageAnswers(NoteEventKind kind, const Hit& hit) {
  const auto handler = JOV::EventHandler::ins;
  return handler && hit.note &&
         handler->HandleEvent(kind, {hit.note->note_id, hit.note->note_tag, !hit.isOpponent});
}

void Hits::Feel(const Hit& hit) {
  if (StageAnswers(NoteEventKind::TOUCHED_NOTE, hit))
    game_.health.deathCause = {GameOverReason::HURT_NOTE, hit};
  else
    game_.HandleTouchSuccessNote(hit);
}

void Hits::SetVoices(float volume) {
  if (game_.musicController && game_.musicController->musicPlayer)
    game_.musicController->musicPlayer->SetVolume(true, volume);
}

// The voice comes back with the first note that is sung, and the view stays with whoever sings.
void Hits::TruePressButton(bool isOpponent) {
  game_.camera.focusIdleTime = 0;
  Ref<Character> singer;
  if (game_.mapData && game_.mapData->HasVoicePlayer())
    singer = isOpponent ? game_.mapData->CurrentOpPlayer() : game_.mapData->CurrentMyPlayer();
  if (!singer || !singer->IsVoiceEnabled()) SetVoices(1);
  if (!isOpponent && SettingController::isVibration) Vibrate(0.02f);
}

void Hits::HandleTouchSuccessNote(const Hit& hit) {
  if (hit.isOpponent) return game_.health.TakeEnemyDamage();
  if (hit.note) lastHitNoteTag = hit.note->note_tag;
  game_.health.HealByHit();
}

void Hits::SingNote(const Hit& hit) {
  if (!game_.mapData || !hit.note) return;
  for (auto& singer : game_.mapData->GetPlayers(*hit.note)) singer->Sing(hit.note->note_id);
}

// ==== misses ====

void Hits::Miss(Hit hit) {
  if (StageAnswers(NoteEventKind::MISS_NOTE, hit)) return;
  hit.kind = Hit::missed;
  hit.damage = int(game_.health.damageReceivedWhenMissNote);
  if (hit.damage <= 0) hit.damage = hit.isLong ? Health::OfHold(hit.pieces) : 1;
  game_.MissNote(hit);
  game_.onHit(hit);
}

void Hits::MissNote(const Hit& hit) {
  game_.health.deathCause = {GameOverReason::MISS_NOTE, hit};
  game_.ProcessMiss(hit);
}

void Hits::PressWrong(Hit hit) {
  hit.kind = Hit::wrongPress;
  hit.damage = int(game_.health.damageReceivedWhenPressWrongNote);
  game_.MissPressButton(hit);
  game_.onHit(hit);
}

// Whoever slips presses once or twice. Whoever presses everything, so as to meet every note, pays for it.
bool Hits::IsForgiven() const {
  constexpr int slips = 2;
  const bool forgives = forgivesSlips || ActiveBoosts::Has(BoostType::GhostTap);
  return (forgives && wrongPresses_ <= slips) ||
         (LuckyItemManager::ins && LuckyItemManager::ins->IsNotLoseHpWhenTouchWrong());
}

void Hits::MissPressButton(const Hit& hit) {
  ++wrongPresses_;
  if (!hit.isOpponent) game_.health.MeetNothing();
  if (IsForgiven()) return;
  game_.health.deathCause = {GameOverReason::WRONG_NOTE, hit};
  game_.ProcessMiss(hit);
}

void Hits::ProcessMiss(const Hit& hit) {
  game_.scoring.CountMiss(hit);  // before it hurts: the last one belongs to the result, too
  if (!hit.isOpponent) game_.health.DecreaseHP(float(hit.damage), 0);
  const std::string& tag = hit.note ? hit.note->note_tag : lastHitNoteTag;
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
