// The boards of a scene, and how the screen is laid out around them: cameras fit it, and lines stand where
// the player wants them.
#pragma once
#include "engine/draw/camera.h"
#include "lanes/board.h"

namespace quorvel {

class GameController;

class Lanes {
 public:
  static constexpr int count = 4;  // left, down, up, right
  static int Of(int noteId) { return noteId < 0 ? 0 : noteId % count; }
  static constexpr int mapLayer = 1;  // of objects that the stage's camera sees, and no other

  explicit Lanes(GameController& game) : game_(game) {}

  static Vec3 WhereIs(const Ref<Object>& thing);  // in the world

  // ---- boards. None: the scene has no such one ----
  Ref<Board> BoardOf(bool isOpponent) const;  // where that side's notes come; else the first
  Ref<Board> BoardAt(Vec2 place) const;       // that a touch there means
  std::vector<Ref<Board>> PlayedBoards() const;
  bool AreTwoPlaying() const { return PlayedBoards().size() > 1; }
  void RecordPlaces();
  void CheckBoards();  // says what is wrong with them, and leaves out those that cannot be played

  // ---- the screen ----
  void FitCameraToScreen(float zoomOut = 1);  // above 1, more is seen around the lanes
  void OnSizeChange(float before, float now);
  void UpdateTapAreaPosition(float seconds);
  float CalculateTapAreaPositionY(const Board& board) const;
  void SetupMapLayer();
  void UpdateMapSize();

  // An object and all below it go to the named layer, except those in the list or tagged "LayerSkip".
  static void SetLayerRecursively(Object& object, int layer, const std::vector<Ref<Object>>& skipped);

  float mainCameraSize = 0;
  float screenSizeRatio = 1;  // what fitting made of the play camera's size

 private:
  GameController& game_;
  Vec2 laidOutSize_{};  // of the two cameras in the template
};

}  // namespace quorvel
