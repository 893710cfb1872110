// Where an object's own points are seen on the reported screen.
#pragma once
#include "engine/draw/camera.h"

namespace engine {

const Camera* CameraOf(const Object& object);  // that of its canvas, or the main one; may be none
Vec2 ToScreen(const Object& object, Vec2 own);
Vec2 FromScreen(const Object& object, Vec2 screen);

}  // namespace engine
