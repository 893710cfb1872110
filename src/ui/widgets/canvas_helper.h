// Keeps what a screen shows inside the part that no notch covers, and tells when the screen changes.
#pragma once
#include <functional>

#include "core/quorvel.h"
#include "engine/draw/screen.h"
#include "engine/widgets/canvas.h"

namespace quorvel {

// Beside a Canvas. Its child "SafeArea", if there is one, takes the safe part.
class CanvasHelper : public Component {
 public:
  static Vec2 GetCanvasSize();
  static Vec2 GetSafeAreaSize();
  static inline bool isLandscape = false;
  static inline Event<> onOrientationChange, onResolutionChange;

  // Of the reported screen, in its pixels. A device with a notch says so here.
  static inline std::function<Rect()> SafeArea = [] {
    const Vec2 size = Screen::The().Size();
    return Rect(0, 0, size.x, size.y);
  };

 private:
  void Created() override;
  void Started() override { ApplySafeArea(); }
  void Frame() override;
  void Destroyed() override;
  void ApplySafeArea();
  static void Compare();

  Ref<RectTransform> rect, safeAreaRect;

  static inline std::vector<Ref<CanvasHelper>> registered;  // the oldest one watches for all
  static inline bool screenChangeVarsInitialized = false;
  static inline Orientation lastOrientation = Orientation::portrait;
  static inline Vec2 lastResolution;
  static inline Rect lastSafeArea;

  FIELDS(CanvasHelper, Component)
};

}  // namespace quorvel
