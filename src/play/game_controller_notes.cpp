// What a way to play can replace of lanes and notes, and what holds when it does not.
#include "play/game_controller.h"

namespace quorvel {

// ==== lanes and the layout of the screen ====
bool GameController::IsReverseLayout() const { return isNoteDownToUp || isTwoVimmerMode; }
bool GameController::IsHasNoteDownToUp() const { return isNoteDownToUp || isTwoVimmerMode; }
Ref<Object> GameController::GetPerfectArea(bool) const { return tTapArea; }
Vec3 GameController::GetPerfectAreaPosition(bool) const { return {}; }
void GameController::SetPerfectArea() {}
Vec3 GameController::ToPerfectLinePosition(Vec3 position) const { return position; }
GameController::Objects GameController::GetDefaultBoxPos(bool, bool) const { return {}; }
Ref<Object> GameController::GetBoxsContainer(bool) const { return boxsContainer; }
Vec3 GameController::GetBoxesContainerPosition(bool) const { return {}; }
void GameController::FitCameraToScreen() {}
void GameController::OnSizeChange(float, float) {}
void GameController::SetupMapLayer() {}
void GameController::ResetTapAreaLayer() {}
float GameController::CalculateTapAreaPositionY() const { return 0; }
void GameController::LoadTapAreaPositionConfig() {}
void GameController::ApplyTapAreaPosition() {}
void GameController::UpdateTapAreaPosition(float) {}

// ==== notes ====
void GameController::PrepareNoteSortingOrder(LevelData&) {}
void GameController::PreCachedPrefab() {}
void GameController::GenerateNextNotes(bool) {}
GameController::BoxRef GameController::GenerateBox(std::shared_ptr<BoxBaseData>, float, float, float, bool,
                                                   int, bool, bool, const std::string&, int) {
  return {};
}
Ref<Object> GameController::GetBoxObject(float, int, const std::string&, bool) { return {}; }
float GameController::GetNoteTimeOffset() const { return 0; }
bool GameController::IsOpNoteSameWithPlayer() const { return false; }
void GameController::MoveBoxesContainer() {}
void GameController::RepositionBoxes() {}
void GameController::resetSpeed() {}
void GameController::ResetPlayState(bool) {}
void GameController::ResetGame() {}
bool GameController::HasPlayerNoteOnScreen() const { return false; }
bool GameController::isTriggerPerfect(BoxBase&) { return false; }
void GameController::OnBoxTriggerPrefectLine(BoxBase&) {}
bool GameController::isTriggerEnterTop(const BoxBase&) const { return false; }
bool GameController::isTriggerEnterBottom1(const BoxBase&) const { return false; }
bool GameController::isTriggerExitBottom1(const BoxBase&) const { return false; }
bool GameController::IsBoxOverLine(const BoxBase&, float) const { return false; }

}  // namespace quorvel
