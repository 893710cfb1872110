// What a way to play can replace of hits, score and health, and what holds when it does not.
#include <algorithm>

#include "play/chosen_looks.h"
#include "play/game_controller.h"
#include "play/game_value_change_event_handler.h"
#include "play/health_bar.h"
#include "play/lane_input.h"
#include "play/note_object.h"

namespace quorvel {

// ==== hits ====
void GameController::HandleTouch() { hits.input->Frame(); }
void GameController::HandleTouch(Vec2 position, const Objects& takenObjects, bool moved) {
  hits.HandleTouch(position, takenObjects, moved);
}
GameController::BoxRefs GameController::GetBoxTouched(Vec2 position, bool longOnly, bool forEnd) {
  return hits.GetBoxTouched(position, longOnly, forEnd);
}
bool GameController::IsTouchInBoxArea(Vec2 position, const BoxBase& note, bool asLong, bool forEnd) const {
  return hits.IsTouchInBoxArea(position, note, asLong, forEnd);
}
bool GameController::IsTouchOnBox(Vec2 position, const BoxBase& note, bool asLong, bool forEnd) const {
  return hits.IsTouchOnBox(position, note, asLong, forEnd);
}
bool GameController::IsBoxPassTouchArea(const BoxBase& note) const { return hits.IsBoxPassTouchArea(note); }
bool GameController::IsBoxTouchLine(const BoxBase& note) const { return hits.IsBoxTouchLine(note); }
bool GameController::IsPressLine(Vec2 position) const { return isTwoVimmerMode || position.y <= 0; }
bool GameController::IsPointInColliders(const Hits::Colliders& colliders, Vec2 point) const {
  return Hits::IsPointInColliders(colliders, point);
}
int GameController::GetLanePress(float x, bool upward) const { return hits.GetLanePress(x, upward); }
bool GameController::CanSlideBetweenLanes() const { return true; }
void GameController::HandleTouchOnNote(BoxBase& note, int, Vec2, Vec2 touchPoint) {
  hits.HandleTouchOnNote(note, touchPoint);
}
void GameController::HandleLongTouchedOnNote(BoxBase& note, int, Vec2) { hits.HandleLongTouchedOnNote(note); }
void GameController::HandleTouchEndOnNote(BoxBase& note, int) { note.touchEnd(); }
void GameController::HandleTouchSuccessNote(BoxBase& note) { hits.HandleTouchSuccessNote(note); }
void GameController::OnTouchedBox(BoxBase& note) { hits.onTouchBox(note); }
void GameController::TruePressButton(bool isOpponent) { hits.TruePressButton(isOpponent); }
void GameController::MissPressButton(int lane, bool reversed) { hits.MissPressButton(lane, reversed); }
void GameController::MissNote(int, int lane, int, int damage, const std::string& noteTag) {
  hits.MissNote(lane, damage, noteTag);
}
void GameController::ProcessMiss(int lane, int damage, const std::string& noteTag) {
  hits.ProcessMiss(lane, damage, noteTag);
}
void GameController::AutoPlay() { hits.SetAutoPlay(true); }
void GameController::StopAutoPlay() { hits.SetAutoPlay(false); }

// ==== judgement and score ====
Judgement GameController::GetTouchState(const BoxBase& note) const { return scoring.GetTouchState(note); }
Judgement GameController::PlayBoxTouchedEffectText(BoxBase& note) {
  return scoring.PlayBoxTouchedEffectText(note);
}
Ref<Object> GameController::GetTextScoreBonusEffect(Ref<Object> text) {
  return scoring.GetTextScoreBonusEffect(text);
}
void GameController::updateScore(int total, int, int, int, Judgement) { updateScore(total); }
void GameController::updateScore(int total) { scoring.updateScore(total); }
void GameController::OnUpdateAccuracy() {
  if (mapData) TellHandlers<GameAccuracyHandler>(mapData->Owner(), scoring.card.GetAccuracy());
}
void GameController::CheckAndShowComboInTurn(BoxBase& note) { scoring.CheckAndShowComboInTurn(note); }

int GameController::Perfect() const { return scoring.match.perfect; }
int GameController::Good() const { return scoring.match.good; }
int GameController::Cool() const { return scoring.match.cool; }
int GameController::Miss() const { return scoring.match.miss; }
int GameController::Hit() const { return scoring.match.hit; }
int GameController::TotalNotes() const { return scoring.match.totalNotes; }
int GameController::TotalPlayedNotes() const { return scoring.match.totalPlayedNotes; }
int GameController::TotalPlayedNotesNotCombined() const { return scoring.match.totalPlayedNotesNotCombined; }
int GameController::TotalUncombinedNotes() const { return scoring.match.totalUncombinedNotes; }
int GameController::Score() const { return scoring.card.score; }
int GameController::RewardScore() const { return scoring.match.rewardScore; }
int GameController::PerfectContinueCount() const {
  return std::min(GameConfig.Online.MAX_PERFECT_CONTINUOS, scoring.card.combo);
}
static float PercentOf(int part, int whole) { return whole == 0 ? 100 : float(part) * 100 / float(whole); }
float GameController::Accuracy() const { return PercentOf(Hit(), TotalPlayedNotes()); }
float GameController::PerfectAccuracy() const { return PercentOf(Perfect(), TotalPlayedNotesNotCombined()); }
void GameController::SetPerfect(int count) { scoring.match.perfect = count; }
void GameController::SetGood(int count) { scoring.match.good = count; }
void GameController::SetCool(int count) { scoring.match.cool = count; }
void GameController::SetMiss(int count) { scoring.match.miss = count; }
void GameController::SetHit(int count) { scoring.match.hit = std::max(0, count); }
void GameController::SetTotalPlayedNotes(int count) { scoring.match.totalPlayedNotes = count; }
void GameController::SetTotalPlayedNotesNotCombined(int count) {
  scoring.match.totalPlayedNotesNotCombined = count;
}
void GameController::SetTotalUncombinedNotes(int count) { scoring.match.totalUncombinedNotes = count; }
void GameController::SetScore(int score) { scoring.card.score = std::max(0, score); }
void GameController::SetRewardScore(int score) { scoring.match.rewardScore = score; }
void GameController::SetPerfectContinueCount(int count) { scoring.card.combo = count; }
int GameController::UpdateRewardScore(Judgement judgement) { return scoring.UpdateRewardScore(judgement); }

// ==== health ====
bool GameController::IsUnDying() const { return GetCurrentTimePlay() < death.undyingEndTime; }
void GameController::OnUpdateHealthBar() {
  if (!mapData || !healthBar) return;
  for (const Object* place : {&mapData->Owner(), &healthBar->Owner()})
    TellHandlers<GameHealthChangeEventHandler>(*place, healthBar->Share());
}
Routine GameController::LoadHealthBarSkin(Ref<MapData> map) {
  co_await TakeChosenHealthBar(map);
  if (map && map->healthBarCustom) ReplaceHealthBar(*map->healthBarCustom);
}
void GameController::ReplaceHealthBar(Object& look) { health.ReplaceHealthBar(look); }
void GameController::LoadCustomCharacterHealthBar(Ref<Character> player, Ref<Character> opponent) {
  if (healthBar) healthBar->ShowColors(player, opponent);
}
void GameController::ResetHpReduceWhenMissNote(Difficulty difficulty) {
  health.ResetHpReduceWhenMissNote(difficulty);
}
void GameController::ResetHPReduceWhenPressWrongNote(Difficulty difficulty) {
  health.ResetHPReduceWhenPressWrongNote(difficulty);
}

}  // namespace quorvel
