// Where things of a stage stand, against the view and against the interface.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/camera.h"
#include "engine/motion/video_player.h"
#include "engine/widgets/canvas.h"

namespace quorvel {

void PutInWorld(Object& object, Vec3 place);  // whatever it hangs on

// Moves along with the view, more or less than the stage does: what is far away moves less.
class ParallaxBackground : public Component {
 public:
  void SetValue(float multiplier) { parallaxEffectMultiplier = multiplier; }
  float GetValue() const { return parallaxEffectMultiplier; }

 private:
  void Started() override;
  void LateFrame() override;

  float parallaxEffectMultiplier = 0;
  Ref<Object> backgroundTransform;  // that the view moves; the stage hangs on it
  Vec3 lastBackgroundPosition;

  FIELDS(ParallaxBackground, Component, parallaxEffectMultiplier)
};

ENUM(ScreenAnchor, TOP_LEFT, TOP_CENTER, TOP_RIGHT, MIDDLE_LEFT, MIDDLE_CENTER, MIDDLE_RIGHT, BOTTOM_LEFT,
     BOTTOM_CENTER, BOTTOM_RIGHT)

// Keeps its object at an edge of the screen, whatever its shape.
class WorldObjectPositionController : public Component {
 public:
  void OnUpdatePosition(const Camera& stageCamera);  // the stage has come, or the screen has changed
  void SetOffsetPosition(Vec3 offset) { offsetPosition = offset; }

  ScreenAnchor anchor = ScreenAnchor::MIDDLE_CENTER;
  Vec3 offsetPosition;  // to the left of the edge, and below it

  FIELDS(WorldObjectPositionController, Component, anchor, offsetPosition)

 private:
  void Created() override { initialPosition = Owner().WorldPlacement().Origin(); }

  Vec3 initialPosition;
};

struct UIWorldConverter {
  // Where a widget is seen in the world of another camera, so far before it; 0: where everything stands.
  static Vec3 ToWorldPosition(const Object& element, Ref<Camera> uiCamera, const Camera& targetCamera,
                              float planeDistance);
};

// Puts a thing of the world where a widget is seen.
class UIToWorld : public Component {
 public:
  void UpdatePosition();

  Ref<Object> uiElement;
  Ref<Camera> uiCamera;  // none: that of the widget's canvas
  Ref<Camera> targetCamera;
  Ref<Object> worldObject;

  FIELDS(UIToWorld, Component, uiElement, uiCamera, targetCamera, worldObject)
};

// Spreads a video over all that the main camera sees, wherever that looks.
class AutoSetMainCamera : public Component {
 public:
  static constexpr int frameOrder = 1;  // after the view has moved

 private:
  void LateFrame() override;

  Ref<VideoPlayer> videoPlayer;

  FIELDS(AutoSetMainCamera, Component, videoPlayer)
};

// Of what is drawn at its object.
class AutoSetSortingOrderLayer : public Component {
  void Started() override;

  int sortingOrder = 0;

  FIELDS(AutoSetSortingOrderLayer, Component, sortingOrder)
};

// A canvas that was designed for one shape of the screen, upright or lying, fits the other one, too.
class DCanvasScalerHandler : public Component {
  void Started() override;

  Vec2 m_ReferenceResolution{1080, 1920};

  FIELDS(DCanvasScalerHandler, Component, m_ReferenceResolution)
};

}  // namespace quorvel
