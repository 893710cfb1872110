/*
 * Watches the screen's size, orientation and safe area and fits the safe rectangle of each
 * registered canvas to them. Helpers register themselves when created, and the oldest compares the
 * screen with the last known state each frame. A change moves the anchors first and then fires the
 * static events, once for all canvases.
 */
#include "ui/widgets/canvas_helper.h"

#include <algorithm>

#include "core/format.h"
#include "engine/objects/clock.h"
#include "engine/objects/log.h"

namespace quorvel {

REGISTER(CanvasHelper)

void CanvasHelper::Created() {
  registered.push_back(*this);
  rect = Owner().Get<RectTransform>();
  // "SafeArea" is tried first, and "Hud" counts only if that gave no rectangle.
  for (const char* name : {"SafeArea", "Hud"})  // a song's interface has its own name
    if (auto safe = Owner().Find(name); safe && !safeAreaRect) safeAreaRect = safe->Get<RectTransform>();
  // The last known state is shared, so only the first helper fills it. If a later canvas did so
  // too, it could swallow a change that Compare has not yet reported.
  if (screenChangeVarsInitialized) return;
  Log("CanvasHelper :: screenChangeVarsInitialized");
  screenChangeVarsInitialized = true;
  lastOrientation = Screen::The().GetOrientation();
  lastResolution = Screen::The().Size();
  lastSafeArea = SafeArea();
}

void CanvasHelper::Destroyed() { std::erase(registered, Ref<CanvasHelper>(*this)); }

void CanvasHelper::Frame() {
  // When the oldest helper is destroyed it leaves the list, and the next one takes over the watch.
  if (registered.front() == Ref<CanvasHelper>(*this)) Compare();
}

static std::string NameOfTurn(Orientation orientation) {
  return orientation == Orientation::landscape ? "LandscapeLeft" : "Portrait";
}

void CanvasHelper::Compare() {
  const Vec2 size = Screen::The().Size();
  const Orientation orientation = Screen::The().GetOrientation();
  const Rect safe = SafeArea();
  const bool turned = orientation != lastOrientation, resized = !(size == lastResolution);
  const bool moved = safe.x != lastSafeArea.x || safe.y != lastSafeArea.y ||
                     safe.width != lastSafeArea.width || safe.height != lastSafeArea.height;
  if (turned)
    Log(Format("Orientation changed from {0} to {1} at {2}", NameOfTurn(lastOrientation),
               NameOfTurn(orientation), float(Time().real)));
  // The new state is stored before any event fires, so listeners that read isLandscape get the new
  // value.
  lastOrientation = orientation;
  lastResolution = size;
  lastSafeArea = safe;
  isLandscape = size.x > size.y;
  if (moved || resized)
    for (auto& helper : std::vector(registered)) helper->ApplySafeArea();
  if (turned) onOrientationChange();
  if (resized) onResolutionChange();
}

void CanvasHelper::ApplySafeArea() {
  if (!safeAreaRect) return;
  const Rect safe = SafeArea();
  const Vec2 size = Screen::The().Size();
  // Anchors are parts of the screen: on 1000 by 2000 pixels, a safe area from y 100 to 1900 over
  // the full width gives (0, 0.05) and (1, 0.95).
  safeAreaRect->anchorMin = Vec2(safe.x, safe.y) / size;
  safeAreaRect->anchorMax = Vec2(safe.Right(), safe.Top()) / size;
}

Vec2 CanvasHelper::GetCanvasSize() { return registered.empty() ? Vec2() : registered.front()->rect->Size(); }

Vec2 CanvasHelper::GetSafeAreaSize() {
  // The oldest canvas that has a safe rectangle answers; if none has one, the size of the whole
  // canvas serves.
  for (auto& helper : registered)
    if (helper->safeAreaRect) return helper->safeAreaRect->Size();
  return GetCanvasSize();
}

}  // namespace quorvel
