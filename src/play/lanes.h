// The play field: which way notes go, where their lanes are, and how the screen is laid out around them.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/camera.h"

namespace quorvel {

class BoxBase;
class GameController;
class LaneTarget;

// The way that notes go. Places are compared along it, so that notes which rise obey the rules of those that
// fall, in a mirror.
class Scroll {
 public:
  constexpr explicit Scroll(bool upward) : sign_(upward ? 1.f : -1.f) {}
  float Past(float y, float line) const {
    return (y - line) * sign_;
  }  // how far beyond a line; before it < 0
  float Beyond(float line, float distance) const { return line + distance * sign_; }
  Vec2 Facing() const { return {1, -sign_}; }  // the scale of what trails behind a note

 private:
  float sign_;
};

// Fits the cameras to the screen and puts the lines where the player wants them.
class Lanes {
 public:
  static constexpr int count = 4;  // left, down, up, right
  static int Of(int noteId) { return noteId < 0 ? 0 : noteId % count; }
  static constexpr int defaultLayer = 0, mapLayer = 1;  // of objects; the stage's camera sees only its own

  explicit Lanes(GameController& game) : game_(game) {}

  static Vec3 WhereIs(const Ref<Object>& thing);  // in the world
  void RecordTapAreas();                          // once in each frame, since every note asks for them

  Ref<LaneTarget> Target(int lane, bool upward) const;  // none where a layout has other tap areas
  void Splash(const BoxBase& note) const;
  // Of two players on one screen the upper one plays the notes that rise.
  bool IsUpward(float y) const;
  float ExitLine(bool upward) const;  // where notes have left the screen

  void FitCameraToScreen();
  void OnSizeChange(float before, float now);
  void SetupMapLayer();
  void UpdateMapSize();
  void ResetTapAreaLayer();
  float CalculateTapAreaPositionY() const;
  void LoadTapAreaPositionConfig();
  void ApplyTapAreaPosition();
  void UpdateTapAreaPosition(float seconds);

  // An object and all below it go to the named layer, except those in the list or tagged "LayerSkip".
  static void SetLayerRecursively(Object& object, int layer, const std::vector<Ref<Object>>& skipped);

  float mainCameraSize = 0;
  float mapCameraBaseSize = 0;  // after fitting; zooms count from it
  float mapCameraRestSize = 1;  // what the stage's camera returns to
  float mapBaseScale = 1, mapZoomFactor = 1;
  float screenSizeRatio = 1;  // what the last fit made of the play camera's size
  Vec3 topLinePosition, bottomLinePosition, secondBottomPosition;
  Vec3 tTapAreaPosition, tTapArea2Position;
  float tapAreaPositionY = 0, tapArea2PositionY = 0;  // heights of the two tap areas on a screen of 9:16

 private:
  GameController& game_;
};

}  // namespace quorvel
