#include "stage/placing.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/screen.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(ParallaxBackground, SetValue)
REGISTER(WorldObjectPositionController)
REGISTER(UIToWorld, UpdatePosition)
REGISTER(AutoSetMainCamera)
REGISTER(AutoSetSortingOrderLayer)
REGISTER(DCanvasScalerHandler)

void PutInWorld(Object& object, Vec3 place) {
  const Placement parent = object.Parent()->WorldPlacement();
  object.position = Vec3(parent.Inverse()(place.Flat()), place.z - parent.z);
}

// ---- against the view ----

void ParallaxBackground::Started() {
  auto stage = Owner().InParents<MapData>();
  if (!stage) return;
  backgroundTransform = stage->Owner().Parent();
  lastBackgroundPosition = backgroundTransform->position;
}

void ParallaxBackground::LateFrame() {
  if (!backgroundTransform) return;
  const Vec3 moved = backgroundTransform->position - lastBackgroundPosition;
  if (moved == Vec3()) return;
  PutInWorld(Owner(), Owner().WorldPlacement().Origin() + Vec3(moved.Flat() * parallaxEffectMultiplier));
  lastBackgroundPosition = backgroundTransform->position;
}

void WorldObjectPositionController::OnUpdatePosition(const Camera& stageCamera) {
  const Vec2 size = stageCamera.PictureSize();
  const Vec3 low = stageCamera.ScreenToWorld({0, 0}), high = stageCamera.ScreenToWorld(size);
  const int column = int(anchor) % 3, row = int(anchor) / 3;
  Vec3 place = initialPosition;
  if (column != 1) place.x = (column == 0 ? low.x : high.x) - offsetPosition.x;
  if (row != 1) place.y = (row == 0 ? high.y : low.y) - offsetPosition.y;
  PutInWorld(Owner(), place);
}

// In its own shape, so that it may reach beyond two edges.
void AutoSetMainCamera::LateFrame() {
  auto camera = Camera::Main();
  if (!videoPlayer || !camera) return;
  Object& screen = videoPlayer->Owner();
  if (screen.position == MapData::outOfSight) return;
  Sprite& sprite = screen.GetOrAdd<Sprite>();
  const Vec2 view = camera->PictureSize(), film = sprite.picture ? sprite.picture->size : view;
  const float height = 2 * camera->size, width = height * view.x / view.y;
  sprite.size = film * std::max(width / film.x, height / film.y);

  const Placement place = screen.Parent()->WorldPlacement().Inverse() * camera->Owner().WorldPlacement();
  screen.position = Vec3(place.x, place.y, screen.position.z);
  screen.rotation = Degrees(std::atan2(place.xy, place.xx));
  screen.scale = {std::hypot(place.xx, place.xy), std::hypot(place.yx, place.yy)};
}

void AutoSetSortingOrderLayer::Started() {
  if (auto visual = Owner().Get<Visual>()) visual->order = sortingOrder;
}

// ---- against the interface ----

Vec3 UIWorldConverter::ToWorldPosition(const Object& element, Ref<Camera> uiCamera,
                                       const Camera& targetCamera, float planeDistance) {
  const Vec2 seen =
      uiCamera ? uiCamera->WorldToScreen(element.WorldPlacement().Origin()) : ToScreen(element, {0, 0});
  const Vec3 ground = targetCamera.ScreenToWorld(seen), eye = targetCamera.Owner().WorldPlacement().Origin();
  if (!targetCamera.perspective || planeDistance == 0) return ground;
  const float part = planeDistance / std::abs(eye.z);
  return {eye.x + (ground.x - eye.x) * part, eye.y + (ground.y - eye.y) * part, eye.z + planeDistance};
}

void UIToWorld::UpdatePosition() {
  if (!uiElement || !targetCamera || !worldObject) return;
  PutInWorld(*worldObject, UIWorldConverter::ToWorldPosition(*uiElement, uiCamera, *targetCamera, 0));
}

void DCanvasScalerHandler::Started() {
  auto canvas = Owner().Get<Canvas>();
  if (!canvas) return;
  const auto [shorter, longer] = std::minmax({m_ReferenceResolution.x, m_ReferenceResolution.y});
  const bool isWide = Screen::The().GetOrientation() == Orientation::landscape;
  canvas->reference = isWide ? Vec2(longer, shorter) : Vec2(shorter, longer);
}

}  // namespace quorvel
