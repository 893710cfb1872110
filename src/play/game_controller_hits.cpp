// What a way to play can replace of hits, score and health, and what holds when it does not.
#include "play/game_controller.h"

namespace quorvel {

// ==== hits ====
void GameController::HandleTouch() {}
void GameController::HandleTouch(Vec2, const Objects&, bool) {}
GameController::BoxRefs GameController::GetBoxTouched(Vec2, bool, bool) { return {}; }
bool GameController::IsTouchInBoxArea(Vec2, const BoxBase&, bool, bool) const { return false; }
bool GameController::IsTouchOnBox(Vec2, const BoxBase&, bool, bool) const { return false; }
bool GameController::IsBoxPassTouchArea(const BoxBase&) const { return false; }
bool GameController::IsBoxTouchLine(const BoxBase&) const { return false; }
bool GameController::IsPressLine(Vec2 position) const { return position.y <= 0; }
bool GameController::IsPointInColliders(const std::vector<Rect>&, Vec2) const { return false; }
int GameController::GetLanePress(float, int) const { return -1; }
bool GameController::CanSlideBetweenLanes() const { return true; }
void GameController::HandleTouchOnNote(BoxBase&, int, Vec2, Vec2) {}
void GameController::HandleLongTouchedOnNote(BoxBase&, int, Vec2) {}
void GameController::HandleTouchEndOnNote(BoxBase&, int) {}
void GameController::HandleTouchSuccessNote(BoxBase&) {}
void GameController::OnTouchedBox(BoxBase&) {}
void GameController::TruePressButton(bool) {}
void GameController::MissPressButton(int, bool) {}
void GameController::MissNote(int, int, int, int, const std::string&) {}
void GameController::ProcessMiss(int, int, const std::string&) {}
void GameController::AutoPlay() {}
void GameController::StopAutoPlay() {}

// ==== judgement and score ====
Judgement GameController::GetTouchState(const BoxBase&) const { return {}; }
Judgement GameController::PlayBoxTouchedEffectText(BoxBase&) { return {}; }
Ref<Object> GameController::GetTextScoreBonusEffect(Ref<Object>) { return {}; }
int GameController::GetScoreTouchedBonus(Judgement) const { return 0; }
void GameController::AddScore(int amount, int lane, int combinedNotes, int boxId, Judgement judgement) {
  updateScore(Score() + amount, lane, combinedNotes, boxId, judgement);
}
void GameController::updateScore(int total, int, int, int, Judgement) { updateScore(total); }
void GameController::updateScore(int) {}
void GameController::OnUpdateAccuracy() {}
void GameController::CheckAndShowComboInTurn(BoxBase&) {}

int GameController::Perfect() const { return 0; }
int GameController::Good() const { return 0; }
int GameController::Cool() const { return 0; }
int GameController::Miss() const { return 0; }
int GameController::Hit() const { return 0; }
int GameController::TotalNotes() const { return 0; }
int GameController::TotalPlayedNotes() const { return 0; }
int GameController::TotalPlayedNotesNotCombined() const { return 0; }
int GameController::TotalUncombinedNotes() const { return 0; }
int GameController::Score() const { return 0; }
int GameController::RewardScore() const { return 0; }
int GameController::PerfectContinueCount() const { return 0; }
float GameController::Accuracy() const { return 100; }
float GameController::PerfectAccuracy() const { return 100; }
void GameController::SetPerfect(int) {}
void GameController::SetGood(int) {}
void GameController::SetCool(int) {}
void GameController::SetMiss(int) {}
void GameController::SetHit(int) {}
void GameController::SetTotalPlayedNotes(int) {}
void GameController::SetTotalPlayedNotesNotCombined(int) {}
void GameController::SetTotalUncombinedNotes(int) {}
void GameController::SetScore(int) {}
void GameController::SetRewardScore(int) {}
void GameController::SetPerfectContinueCount(int) {}
int GameController::UpdateRewardScore(Judgement) { return 0; }

// ==== health ====
bool GameController::IsUnDying() const { return false; }
void GameController::HealByLongNote(int) {}
void GameController::OnUpdateHealthBar() {}
void GameController::ResetHpReduceWhenMissNote(Difficulty) {}
void GameController::ResetHPReduceWhenPressWrongNote(Difficulty) {}

}  // namespace quorvel
