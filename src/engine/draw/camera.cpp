#include "camera.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/screen.h"

namespace engine {

REGISTER(Camera)

static std::vector<Camera*> active, all;

const std::vector<Camera*>& Camera::All() {
  auto byDepth = [](const Camera* a, const Camera* b) { return a->depth < b->depth; };
  if (!std::ranges::is_sorted(active, byDepth)) std::ranges::stable_sort(active, byDepth);
  return active;
}

bool Camera::HasOwn(const Object& tree) {
  return std::ranges::any_of(all, [&](auto* camera) { return camera->ownTree && &camera->Owner() == &tree; });
}

void Camera::Created() { all.push_back(this); }
void Camera::Destroyed() { std::erase(all, this); }
void Camera::Enabled() { active.push_back(this); }
void Camera::Disabled() { std::erase(active, this); }

Ref<Camera> Camera::Main() {
  for (Camera* camera : All())
    if (!camera->target && !camera->ownTree) return camera;
  return nullptr;
}

Vec2 Camera::PictureSize() const {
  return target ? Vec2(float(target->Width()), float(target->Height())) : Screen::The().Size();
}

Projection Camera::View() const {
  Placement fromWorld = Owner().WorldPlacement().Inverse();
  Vec2 picture = PictureSize();
  float aspect = picture.x / picture.y;
  return perspective ? Deep(fromWorld, aspect) : Flat(fromWorld, aspect);
}

Projection Camera::Flat(const Placement& at, float aspect) const {
  Rect seen{-size * aspect, -size, 2 * size * aspect, 2 * size};
  if (const Anchoring* area = Owner().Anchored(); ownTree && area) seen = area->Area();
  float x = 2 / seen.width, y = 2 / seen.height;
  Vec2 middle = seen.Center();
  return {{at.xx * x, at.yx * x, 0, (at.x - middle.x) * x},
          {at.xy * y, at.yy * y, 0, (at.y - middle.y) * y},
          {0, 0, 0, 1}};
}

Projection Camera::Deep(const Placement& at, float aspect) const {
  float y = 1 / std::tan(Radians(fieldOfView) / 2), x = y / aspect;
  float c = std::cos(Radians(pitch)), s = std::sin(Radians(pitch));
  // Before the camera turns down, a point lies (across, above, ahead) of it.
  Projection::Row above{at.xy, at.yy, 0, at.y}, ahead{0, 0, 1, at.z};
  auto mix = [](const Projection::Row& a, float m, const Projection::Row& b, float n) {
    return Projection::Row{a.x * m + b.x * n, a.y * m + b.y * n, a.z * m + b.z * n, a.one * m + b.one * n};
  };
  return {{at.xx * x, at.yx * x, 0, at.x * x}, mix(above, c * y, ahead, s * y), mix(ahead, c, above, -s)};
}

Vec2 Camera::WorldToScreen(Vec3 point) const {
  Vec3 seen = View()(point);
  return (Vec2(seen.x / seen.z, seen.y / seen.z) + Vec2(1, 1)) * 0.5f * PictureSize();
}

Vec3 Camera::ScreenToWorld(Vec2 point) const {
  return View().OnGround(point / PictureSize() * 2 - Vec2(1, 1));
}

}  // namespace engine
