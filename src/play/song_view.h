// How the screen fits a song: what its two cameras see, and how large its stage is.
#pragma once
#include <optional>
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/object.h"
#include "play/beside_lanes.h"

namespace quorvel {

class GameController;

class SongView {
 public:
  static constexpr int mapLayer = 1;  // of objects that the stage's camera sees, and no other

  explicit SongView(GameController& game) : game_(game) {}

  // Above 1, `zoomOut` shows more around the lanes. `widest` is the shape (width by height) from which on a
  // screen has room beside the song; none: the one that the scene was laid out for.
  void FitCameraToScreen(float zoomOut = 1, std::optional<float> widest = {});
  void OnSizeChange(float before, float now);
  void SetupMapLayer();

  // An object and all below it go to the named layer, except those in the list or tagged "LayerSkip".
  static void SetLayerRecursively(Object& object, int layer, const std::vector<Ref<Object>>& skipped);

  bool isWide = false;            // the interface lies down with the window, and the lanes are in the middle
  bool isBesideLanes = false;     // the singers, too, stand as there is room: at both sides of the lanes
  bool hasBarInMiddle = false;    // of the screen, which covers whoever stands there
  bool hasNamesBelowBar = false;  // where the words of a song are otherwise
  float mainCameraSize = 0;
  float screenSizeRatio = 1;  // what fitting made of the play camera's size

 private:
  bool LiesDown() const;
  void FitStage(float size, float shape);
  void PlaceSingers();
  void StandSingers();
  void HoldWords();
  bool IsHealthBelow() const;
  float StageFor(float size) const;  // how large it is then, in parts of what the scene was laid out for

  GameController& game_;
  Vec2 laidOutSize_{};  // of the two cameras in the template
  BesideLanes singers_;
  BesideLanes::Room room_{};
};

}  // namespace quorvel
