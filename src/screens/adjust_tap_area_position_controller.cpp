#include "screens/adjust_tap_area_position_controller.h"

#include <cmath>

#include "core/values/setting_controller.h"
#include "engine/draw/screen.h"
#include "engine/input/input.h"
#include "engine/widgets/canvas.h"
#include "lanes/lane_game_controller.h"

namespace quorvel {

REGISTER(AdjustTapAreaPositionController, OnClickApply, Step)

void AdjustTapAreaPositionController::Show(const std::string&) {
  constexpr float usual = 300;
  const bool isChosen = SettingController::HasCustomTapAreaPosition();
  MoveTo(isChosen ? SettingController::GetCustomTapAreaPosition() : usual);
  isMoved_ = false;
}

void AdjustTapAreaPositionController::Frame() {
  for (const Touch& touch : Input::The().Touches())
    if (touch.phase != Phase::ended && touch.phase != Phase::cancelled) MoveTo(touch.position.y);
}

void AdjustTapAreaPositionController::Step(int by) { MoveTo(y_ + float(by)); }

void AdjustTapAreaPositionController::MoveTo(float y) {
  const Vec2 screen = Screen::The().Size();
  if (y < 125 || y > screen.y / 2 - 150) return;
  isMoved_ = true;
  y_ = y;
  tapArea->position = FromScreen(*tapArea->Parent(), {screen.x / 2, y});
}

// Whoever only looks keeps the line.
void AdjustTapAreaPositionController::Disabled() {
  if (isMoved_) Apply();
  Page::Disabled();
}

void AdjustTapAreaPositionController::OnClickApply() {
  Apply();
  Close();
}

void AdjustTapAreaPositionController::Apply() {
  isMoved_ = false;
  SettingController::SetCustomTapAreaPosition(std::trunc(y_));
  SettingController::TapAreaPositionSetting = 3;
  if (LaneGameController::THIS) LaneGameController::THIS->UpdateTapAreaPosition(0.5f);
}

}  // namespace quorvel
