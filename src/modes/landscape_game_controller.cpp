/*
 * Places both singers' lanes for a wide screen and decides which lane a press means. The chosen
 * way of control picks an entry of controls, which gives the lanes' places, the panel and the side
 * of the chat before the note skin is loaded. GetLanePress finds the lane for a place, and the
 * press methods after it judge by press.lane. Several overrides let the base class work first and
 * then correct what it left, so that order has to stay.
 */
#include "modes/landscape_game_controller.h"

#include <algorithm>
#include <cmath>

#include "charts/lanes.h"
#include "core/values/setting_controller.h"
#include "engine/draw/screen.h"
#include "engine/motion/tween.h"
#include "engine/widgets/canvas.h"
#include "hud/dialog.h"
#include "lanes/board.h"
#include "lanes/board_layout.h"
#include "lanes/note_object.h"
#include "lanes/tap_area_controller.h"
#include "play/on_tap_sprite.h"
#include "play/song_view.h"
#include "play/stage_camera.h"
#include "stage/map_data.h"
#include "ui/scenes/image_fit_utils.h"
#include "ui/widgets/text_animation.h"

namespace quorvel {

REGISTER(TapAreaGroupButton, SetGroupLeftActive, SetGroupRightActive)
REGISTER(LandscapeGameController)
REGISTER(DTULandscapeGameController)

// ==== the lanes, as the hands hold them ====

void TapAreaGroupButton::Created() {
  // ApplyTapAreaControlMode reaches the groups through ins, and passes over them while it is
  // empty.
  ins = this;
  SetGroupLeftActive(false);
  SetGroupRightActive(false);
}

// Places are written for a view that is not zoomed out: at a zoom of 1.5, a place of 2 becomes x =
// 3. Surplus places or lanes are left alone, and a target takes the x of its lane so that the two
// stay in line.
static void PutLanes(const Board& board, const std::vector<float>& places) {
  const auto& targets = board.line->Children();
  for (std::size_t lane = 0; lane < std::min(places.size(), board.lanes.size()); ++lane) {
    board.lanes[lane]->position.x = places[lane] * GameConfig.LANDSCAPE_CAMERA_ZOOM_OUT;
    if (lane < targets.size()) targets[lane]->position.x = board.lanes[lane]->position.x;
  }
}

void LandscapeGameController::ApplyTapAreaControlMode() {
  // Ways count from 1. A mode of 0 wraps to the largest size_t here, so the single comparison
  // below refuses it together with modes that have no entry.
  const std::size_t chosen = std::size_t(play.tapAreaControlMode - 1);
  if (chosen >= controls.size()) return;
  for (auto& control : controls)
    if (control.panel) control.panel->SetActive(&control == &controls[chosen]);
  if (IsControl(buttons) && TapAreaGroupButton::ins) {
    TapAreaGroupButton::ins->SetGroupLeftActive(true);
    TapAreaGroupButton::ins->SetGroupRightActive(true);
  }
  for (auto& board : boards)
    PutLanes(*board, board->IsPlayed() ? controls[chosen].mine : controls[chosen].theirs);
  MinecraftChatManager::Instance().chatSystem->SetHorizontalAlignment(controls[chosen].chat,
                                                                      controls[chosen].chatMargin);
}

// Before the looks, which take the places of the targets that they replace.
Routine LandscapeGameController::LoadNoteSkin() {
  ApplyTapAreaControlMode();
  return LaneGameController::LoadNoteSkin();
}

// ==== the screen ====

// The stage keeps its size: a wide screen has room for it.
void LandscapeGameController::FitCameraToScreen() {
  view.FitCameraToScreen(GameConfig.LANDSCAPE_CAMERA_ZOOM_OUT);
}

void LandscapeGameController::OnSizeChange(float before, float now) {
  // Whatever the base class does to the background's scale for the new size is undone, so the
  // picture stays as large as it was.
  const Vec2 scale = background ? background->scale : Vec2();
  LaneGameController::OnSizeChange(before, now);
  if (background) background->scale = scale;
}

void LandscapeGameController::UpdateTapAreaPosition(float seconds) {
  LaneGameController::UpdateTapAreaPosition(seconds);
  AlignTapAreaControl4();
}

// With the setting at 0 the line keeps its distance from the lower edge. An offset of 2, a camera
// size of 5 and a ratio of 1.5 give -2; multiplied by the ratio again, that is -3, which is 2
// above the edge at -5.
float LandscapeGameController::CalculateTapAreaPositionY(const Board&) const {
  if (SettingController::TapAreaPositionSetting != 0) return GameConfig.LANDSCAPE_LINE_POS_Y;
  return (GameConfig.LANDSCAPE_LINE_POS_Y_OFFSET - view.mainCameraSize) / view.screenSizeRatio;
}

void LandscapeGameController::AlignTapAreaControl4() {
  const Ref<Object> panel = controls.size() < buttons ? nullptr : controls[buttons - 1].panel;
  if (!IsControl(buttons) || !panel || boards.empty()) return;
  // The line's height goes to the screen, moves by 180 there and comes back in the units of the
  // panel's parent. Only y is taken, so the panel keeps its place to the sides.
  const Vec2 line =
      mainCamera->WorldToScreen({0, CalculateTapAreaPositionY(*boards[0]) * view.screenSizeRatio});
  panel->position.y = FromScreen(*panel->Parent(), line + Vec2(0, 180)).y;
}

// What a stage shows beside its picture was placed for an upright screen.
void LandscapeGameController::SetupMapLayer() {
  LaneGameController::SetupMapLayer();
  if (!mapData || boards.empty()) return;
  Object& stage = mapData->Owner();
  for (auto& dialog : stage.AllInChildren<Dialog>(true)) {
    Object& box = dialog->Owner();
    if (box.Get<FitLeftPointToScreen>()) box.scale = box.scale * 1.5f;
    box.position.y -= box.WorldPlacement().Origin().y;
  }
  // With the line at -3 this is -2.1, and an area that begins at -2.5 goes up by 0.4.
  const float above = boards[0]->lineY + 0.9f;  // of the targets: there a tap would mean a note
  for (auto& thing : stage.AllInChildren<OnTapSprite>(true))
    if (auto area = thing->Owner().Get<Collider>(); area && area->Bounds().y <= above)
      thing->Owner().position.y += above - area->Bounds().y;
  const auto texts = stage.AllInChildren<TextAnimation>(true);
  if (texts.empty()) return;
  const auto height = [](auto& text) { return text->Owner().WorldPlacement().Origin().y; };
  // Measured before anything moves, since all texts shift by the same distance in the world and so
  // keep their arrangement. Dividing by the parent's vertical scale makes that distance local: 2
  // in the world is 1 under a parent of scale 2.
  const float lowest = height(*std::ranges::min_element(texts, {}, height));
  const float betweenLanesAndScore = mapCamera->ScreenToWorld({0, Screen::The().Size().y * 0.165f}).y;
  for (auto& text : texts)
    text->Owner().position.y += (betweenLanesAndScore - lowest) / text->Owner().Parent()->WorldPlacement().yy;
}

// Whoever sings is in the middle of a wide screen, since no lanes pass in front, and a little higher than
// usual.
void LandscapeGameController::FocusCharacter(Ref<Character> singer) {
  // A singer whose centre is at height 2 gives 0.6. Without a singer, or while the focus is
  // locked, the background glides back to height 0 instead, unless the camera is busy with an
  // object.
  constexpr float higher = 0.3f;
  if (singer && !camera.isFocusLocked)
    return camera.FocusCharacter(singer, higher * singer->GetCenterPosition().y);
  camera.FocusCharacter(nullptr);
  if (background && !camera.IsFocusingObject()) MoveYTo(background, 0, camera.cameraFocusTime);
}

// The opponent's targets only say where his notes go.
void LandscapeGameController::SetTapAreaTransparent() {
  // Has to come first, or it could overwrite the opponent's half transparency set below.
  LaneGameController::SetTapAreaTransparent();
  for (auto& board : boards) {
    const Ref<TapAreaController> targets = board->line ? board->line->Get<TapAreaController>() : nullptr;
    if (!targets) continue;
    if (!board->IsPlayed()) targets->UpdateTransparent(0.5f);
    for (auto& pressed : targets->sNotesLayer2) pressed->SetOn(board->IsPlayed());
  }
}

// On the floor between the lanes, where nobody's face is.
Ref<Object> LandscapeGameController::GetTextScoreBonusEffect(const Hit& hit) {
  const Ref<Object> word = LaneGameController::GetTextScoreBonusEffect(hit);
  // The camera's size is half the height of the view, so at 5 the word stands at -2.3, nearly
  // halfway down from the middle.
  if (word) word->position.y = -0.46f * view.mainCameraSize;
  return word;
}

// ==== presses ====

float LandscapeGameController::ButtonX(int lane) const {
  // Worked out anew at each press, so it holds after the screen or the panel has changed. The lane
  // must have a button.
  return mainCamera->ScreenToWorld(ToScreen(*buttonsControl4[std::size_t(lane)], {0, 0})).x;
}

int LandscapeGameController::GetLanePress(const Board& board, float x) const {
  // The reach shrinks to the distance of the best lane so far, so a later lane wins only if it is
  // as near or nearer. With a reach of 0.74 and distances of 0.5, 0.3 and 0.9, the second is
  // taken; -1 means that none was near enough.
  const auto laneWithin = [](float reach, auto&& distance) {
    int nearest = -1;
    for (int lane = 0; lane < Lanes::count; ++lane) {
      const float away = std::abs(distance(lane));
      if (away > reach) continue;
      reach = away;
      nearest = lane;
    }
    return nearest;
  };
  if (IsControl(wholeScreen)) {  // four parts of the same width
    // From edge to edge the sum runs from 0 to 4. With a half width of 8, x = 3 gives 2.75,
    // rounded up to 3, hence lane 2. The left edge itself would give -1, which the clamp turns
    // into lane 0.
    const Vec2 picture = mainCamera->PictureSize();
    const float halfWidth = view.mainCameraSize * picture.x / picture.y;
    return std::clamp(int(std::ceil((x / halfWidth + 1) * 2)) - 1, 0, Lanes::count - 1);
  }
  if (IsControl(buttons) && buttonsControl4.size() == std::size_t(Lanes::count))
    return laneWithin(buttonHalfWidth, [&](int lane) { return x - ButtonX(lane); });
  // The lanes were spread by the zoom, so the reach around each grows by it as well.
  return laneWithin(GameConfig.LANDSCAPE_CAMERA_ZOOM_OUT * BoxBase::SIZE_X,
                    [&](int lane) { return x - board.LaneX(lane); });
}

bool LandscapeGameController::IsPressLine(const Press& press) const {
  return press.lane >= 0 && (press.at.y <= 0 || IsControl(wholeScreen));
}

// A finger on a button, or on its part of the screen, means the lane, wherever that is.
Vec2 LandscapeGameController::ToPerfectLinePosition(const Press& press) const {
  // So far away that no lane is near it.
  if (press.lane < 0) return {-999, -999};
  const bool isOnLane = !IsControl(wholeScreen) && !IsControl(buttons);
  return {isOnLane ? press.at.x : press.board->LaneX(press.lane), press.board->lineY};
}

// The opponent's notes ask for this too, and are turned away here because the buttons belong to
// the played board.
void LandscapeGameController::PressButton(const Board& board, int lane) {
  if (!IsControl(buttons) || !board.IsPlayed() || lane < 0 || std::size_t(lane) >= buttonsControl4.size())
    return;
  const Ref<Object> button = buttonsControl4[std::size_t(lane)]->Find("Face");
  if (!button) return;
  constexpr float depth = -30, seconds = 0.1f;
  // A quick second tap would otherwise leave two sequences pulling at one face. The new one starts
  // from wherever the face is and ends at 0, which must be its height at rest.
  Tweens::Stop(button);
  Sequence(button).Then(MoveYTo(button, depth, seconds)).Then(MoveYTo(button, 0, seconds));
}

void LandscapeGameController::PlayTouchAnim(const Board& board, int lane) {
  LaneGameController::PlayTouchAnim(board, lane);
  PressButton(board, lane);
}

void LandscapeGameController::PlayTouchAnimMiss(const Board& board, int lane) {
  LaneGameController::PlayTouchAnimMiss(board, lane);
  PressButton(board, lane);
}

// ==== notes that rise ====

float DTULandscapeGameController::CalculateTapAreaPositionY(const Board&) const {
  // One fixed height, whatever the player's setting for the line says.
  return GameConfig.LANDSCAPE_NOTE_UP_LINE_POS_Y;
}

}  // namespace quorvel
