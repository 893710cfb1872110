// A song on a wide screen: both singers' lanes stand side by side on one line. The player chooses how to hold
// the device: lanes under the thumbs, at one side or at both, or lanes in the middle and the whole screen, or
// buttons at its edges, to press.
#pragma once
#include "hud/minecraft_chat.h"
#include "lanes/lane_game_controller.h"
#include "lanes/press.h"

namespace quorvel {

struct WideControl : Record {
  std::vector<float> mine, theirs;  // how far to the right of the middle each lane is: left, down, up, right
  Ref<Object> panel;                // shown with it; may be none
  ChatHorizontalAlignment chat = ChatHorizontalAlignment::Left;  // beside all lanes, too
  float chatMargin = 24;

  FIELDS(WideControl, Record, mine, theirs, panel, chat, chatMargin)
};

// The buttons at the edges, by the hand that presses them. They wait to be asked for.
class TapAreaGroupButton : public Component {
 public:
  static inline Ref<TapAreaGroupButton> ins;

  void SetGroupLeftActive(bool on) { groupButtonLeft->SetActive(on); }
  void SetGroupRightActive(bool on) { groupButtonRight->SetActive(on); }

 private:
  void Created() override;
  Ref<Object> groupButtonLeft, groupButtonRight;

  FIELDS(TapAreaGroupButton, Component, groupButtonLeft, groupButtonRight)
};

class LandscapeGameController : public LaneGameController {
 public:
  Routine LoadNoteSkin() override;
  void FitCameraToScreen() override;
  Ref<Object> GetTextScoreBonusEffect(const Hit& hit) override;
  void OnSizeChange(float before, float now) override;
  void UpdateTapAreaPosition(float seconds) override;
  float CalculateTapAreaPositionY(const Board& board) const override;
  void SetupMapLayer() override;
  void SetTapAreaTransparent() override;

  bool IsPressLine(const Press& press) const override;
  int GetLanePress(const Board& board, float x) const override;
  Vec2 ToPerfectLinePosition(const Press& press) const override;
  bool CanSlideBetweenLanes() const override { return false; }
  void PlayTouchAnim(const Board& board, int lane) override;
  void PlayTouchAnimMiss(const Board& board, int lane) override;

  void FocusCharacter(Ref<Character> singer) override;
  Routine CameraZoomRoutine() override { co_return; }

 protected:
  virtual void AlignTapAreaControl4();  // the buttons stand above the line
  virtual void ApplyTapAreaControlMode();
  bool IsControl(int mode) const { return play.tapAreaControlMode == mode; }

 private:
  static constexpr int wholeScreen = 3, buttons = 4;  // ways of control
  float ButtonX(int lane) const;
  void PressButton(const Board& board, int lane);

  std::vector<WideControl> controls;
  std::vector<Ref<Object>> buttonsControl4;  // by lane
  float buttonHalfWidth = 0.74f;             // in the world, to each side of its middle

  FIELDS(LandscapeGameController, LaneGameController, controls, buttonsControl4, buttonHalfWidth)
};

// The same with notes that rise to a line near the top. A touch counts at every height.
class DTULandscapeGameController : public LandscapeGameController {
 public:
  float CalculateTapAreaPositionY(const Board& board) const override;
  bool IsPressLine(const Press& press) const override { return press.lane >= 0; }

 protected:
  void AlignTapAreaControl4() override {}

  FIELDS(DTULandscapeGameController, LandscapeGameController)
};

}  // namespace quorvel
