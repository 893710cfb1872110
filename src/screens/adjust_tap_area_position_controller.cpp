#include "screens/adjust_tap_area_position_controller.h"

#include <algorithm>
#include <cmath>

#include "core/values/setting_controller.h"
#include "engine/draw/screen.h"
#include "engine/input/input.h"
#include "engine/widgets/canvas.h"
#include "lanes/lane_game_controller.h"

namespace quorvel {

REGISTER(AdjustTapAreaPositionController, OnClickApply, Step)

// The songs that follow this line are upright ones, whatever shape the window has that it is placed in.
static float UprightHeight() {
  const Vec2 screen = Screen::The().Size();
  return std::max(screen.y, 1920.f);
}
static float ToUpright() { return UprightHeight() / Screen::The().Size().y; }

static constexpr float lowest = 125;
static float Highest() { return UprightHeight() / 2 - 150; }

// One that was chosen on a taller screen comes as near as this one allows.
void AdjustTapAreaPositionController::Show(const std::string&) {
  constexpr float usual = 300;
  const bool isChosen = SettingController::HasCustomTapAreaPosition();
  const float y = isChosen ? SettingController::GetCustomTapAreaPosition() : usual;
  MoveTo(std::clamp(y, lowest, Highest()));
  isMoved_ = false;
}

void AdjustTapAreaPositionController::Frame() {
  for (const Touch& touch : Input::The().Touches())
    if (touch.phase != Phase::ended && touch.phase != Phase::cancelled)
      MoveTo(touch.position.y * ToUpright());
}

void AdjustTapAreaPositionController::Step(int by) { MoveTo(y_ + float(by)); }

void AdjustTapAreaPositionController::MoveTo(float y) {
  if (y < lowest || y > Highest()) return;
  isMoved_ = true;
  y_ = y;
  tapArea->position = FromScreen(*tapArea->Parent(), {Screen::The().Size().x / 2, y / ToUpright()});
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
