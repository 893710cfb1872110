// Fits pictures and new objects into a screen.
#pragma once
#include <functional>

#include "core/quorvel.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"

namespace quorvel {

class ImageFitUtils {
 public:
  static void FitHeightToSprite(Image& image);  // the width stays

  // A rectangle that spans its parent fills it.
  static Object& PlaceUnder(Object& object, Vec3 position, Vec2 scale, Object& parent,
                            bool worldPositionStays = false);
  static Object& InstantiateUnder(const Object& source, Object& parent, Vec3 position = {},
                                  Vec2 scale = {1, 1});

  // Shows a picture from the web, as wide as the image and as high as it must be then.
  static Routine Download(std::string address, bool showLoading, Ref<Image> image,
                          std::function<void()> onComplete, std::function<void()> onFail);
};

// Beside a Canvas: screens that are wider than the design keep its height, all others its width.
class CanvasScaleMatchModifier : public Component {
 public:
  void UpdateScaleFactor();
  static Vec2 GetScreenSize();

 private:
  void Created() override { UpdateScaleFactor(); }

  Vec2 ReferenceResolution{640, 1137.7778f};
  float lastScreenWidth = 0;

  FIELDS(CanvasScaleMatchModifier, Component, ReferenceResolution)
};

// Scales its object until the marker stands this far from the edge of the screen.
class FitLeftPointToScreen : public Component {
  void Started() override;

  Ref<Object> leftPoint;
  float padding = 0;  // in units of the world

  FIELDS(FitLeftPointToScreen, Component, leftPoint, padding)
};

}  // namespace quorvel
