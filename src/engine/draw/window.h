// The window and its OpenGL context. Without a display the window is hidden, and it opens by itself as soon
// as something is drawn: a run that draws nothing never pays for it.
#pragma once
#include <string>

#include "engine/media/bitmap.h"
#include "engine/objects/shapes.h"

struct SDL_Window;

namespace engine {

class Window {
 public:
  // Before anything is drawn; throws without a display. `y` counts down from the top of the desktop.
  static void Open(const std::string& title, const Rect& place);
  static void OpenHidden();  // does nothing when one is open
  static bool IsOpen();
  // The game is to be seen: pictures get ready for the card when they load.
  static inline bool isWanted = false;

  static SDL_Window* Handle();  // none while closed
  static Vec2 Pixels();
  // The most pixels that a display has for one of the game's screen. Without end where nobody looks at it.
  static float FinestDisplay();
  static int RefreshRate();  // the fastest that its display offers; 0 when that is not known
  static int RefreshRateNow();
  static void Present();  // shows what was drawn into it; a display may hold us until it takes the picture
  static void ToggleFullScreen();
  static void SetIcon(const Bitmap& picture);
};

}  // namespace engine
