#include "engine/draw/seen_places.h"

namespace engine {

const Camera* CameraOf(const Object& object) {
  for (const Object* at = &object; at; at = at->Parent())
    for (const Camera* camera : Camera::All())
      if (camera->ownTree && &camera->Owner() == at) return camera;
  return Camera::Main().Get();
}

Vec2 ToScreen(const Object& object, Vec2 own) {
  const Camera* camera = CameraOf(object);
  return camera ? camera->WorldToScreen(object.WorldPlacement()(own)) : Vec2();
}

Vec2 FromScreen(const Object& object, Vec2 screen) {
  const Camera* camera = CameraOf(object);
  return camera ? object.WorldPlacement().Inverse()(camera->ScreenToWorld(screen).Flat()) : Vec2();
}

}  // namespace engine
