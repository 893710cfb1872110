// What a way to play can replace of hits, score and health, and what holds when it does not.
#include "play/chosen_looks.h"
#include "play/game_controller.h"
#include "play/lane_input.h"
#include "play/note_object.h"

namespace quorvel {

// ==== hits ====
void GameController::HandleTouch() { hits.input->Frame(); }
void GameController::HandleTouch(Vec2 position, const Objects& takenObjects, bool moved) {
  hits.HandleTouch(position, takenObjects, moved);
}
// The two flags go on as they are: hits alone decides which notes the position reaches, and
// nothing is filtered here.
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
// With isTwoVimmerMode any height counts. Otherwise only the lower half does, its edge included: y
// = -2 and y = 0 pass, y = 0.5 does not.
bool GameController::IsPressLine(Vec2 position) const { return isTwoVimmerMode || position.y <= 0; }
int GameController::GetLanePress(float x, bool upward) const { return hits.GetLanePress(x, upward); }
bool GameController::CanSlideBetweenLanes() const { return true; }
// Of the two positions only the last, touchPoint, reaches hits. The lane and the first position
// are dropped here, so only a replacement of this method can use them.
void GameController::HandleTouchOnNote(BoxBase& note, int, Vec2, Vec2 touchPoint) {
  hits.HandleTouchOnNote(note, touchPoint);
}
void GameController::HandleTouchSuccessNote(BoxBase& note) { hits.HandleTouchSuccessNote(note); }
void GameController::OnTouchedBox(BoxBase& note) { hits.onTouchBox(note); }
void GameController::TruePressButton(bool isOpponent) { hits.TruePressButton(isOpponent); }
void GameController::MissPressButton(int lane, bool reversed) { hits.MissPressButton(lane, reversed); }
// The first and third numbers end here. Lane, damage and tag are all that hits learns of a missed
// note.
void GameController::MissNote(int, int lane, int, int damage, const std::string& noteTag) {
  hits.MissNote(lane, damage, noteTag);
}
void GameController::ProcessMiss(int lane, int damage, const std::string& noteTag) {
  hits.ProcessMiss(lane, damage, noteTag);
}

// ==== judgement and score ====
Judgement GameController::GetTouchState(const BoxBase& note) const { return scoring.GetTouchState(note); }
// The judgement that scoring returns goes back to the caller, so showing the text and learning how
// the hit was judged are one call.
Judgement GameController::PlayBoxTouchedEffectText(BoxBase& note) {
  return scoring.PlayBoxTouchedEffectText(note);
}
Ref<Object> GameController::GetTextScoreBonusEffect(Ref<Object> text) {
  return scoring.GetTextScoreBonusEffect(text);
}
// Only the total counts: the other numbers and the judgement are dropped, and the call ends in the
// short form below, so both forms change the score in the same way.
void GameController::updateScore(int total, int, int, int, Judgement) { updateScore(total); }
void GameController::updateScore(int total) { scoring.updateScore(total); }

// ==== health ====
bool GameController::IsUnDying() const { return GetCurrentTimePlay() < death.undyingEndTime; }
// The order matters: the player's chosen bar is waited for first, then a bar that the stage brings
// replaces it, so the stage wins. Without a map, or with a map that has no healthBarCustom, the
// chosen one stays.
Routine GameController::LoadHealthBarSkin(Ref<MapData> map) {
  co_await TakeChosenHealthBar(map);
  if (map && map->healthBarCustom) ReplaceHealthBar(*map->healthBarCustom);
}
void GameController::ReplaceHealthBar(Object& look) { health.ReplaceHealthBar(look); }

}  // namespace quorvel
