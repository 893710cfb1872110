// The picture of the whole screen: all cameras draw into one, which the window shows scaled.
#pragma once
#include "engine/media/bitmap.h"

namespace engine {

class Camera;

void DrawFrame();     // into the window, between dark bars where its shape differs; Window::Present shows it
Bitmap Photograph();  // what a player sees now, in the size of the reported screen
Bitmap Photograph(const Camera& camera);  // what this one alone sees

}  // namespace engine
