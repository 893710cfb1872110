#include "window.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <stdexcept>

// The software driver never frees a few kilobytes of each context, nor does a library under FFmpeg free what
// it makes as it is loaded. The leak report, where there is one, asks here what it should leave out.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() {
  return "leak:swrast_dri.so\nleak:libEGL_mesa.so\nleak:libsrt\n";
}

namespace engine {

namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;

void Close() {
  if (context) SDL_GL_DeleteContext(context);
  if (window) SDL_DestroyWindow(window);
  context = nullptr;
  window = nullptr;
}

void Make(const std::string& title, const Rect& place, unsigned flags) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
    throw std::runtime_error(std::string("no display: ") + SDL_GetError());
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);  // for masks
  window = SDL_CreateWindow(title.c_str(), int(place.x), int(place.y), int(place.width), int(place.height),
                            flags | SDL_WINDOW_OPENGL);
  if (window) context = SDL_GL_CreateContext(window);
  // At the program's end, textures that outlive the driver must leave it alone.
  static const int forgetting = std::atexit([] { context = nullptr; });
  if (context && forgetting == 0) return;
  std::string reason = SDL_GetError();
  Close();
  throw std::runtime_error("no window to draw in: OpenGL ES 3 is missing, which graphics drivers bring (" +
                           reason + ")");
}

}  // namespace

void Window::Open(const std::string& title, const Rect& place) {
  Close();
  Make(title, place, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  SDL_GL_SetSwapInterval(1);
}

void Window::OpenHidden() {
  if (context) return;
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody looks at its events, so signals end the program
  Make("", {0, 0, 16, 16}, SDL_WINDOW_HIDDEN);
}

bool Window::IsOpen() { return context != nullptr; }

SDL_Window* Window::Handle() { return window; }

float Window::FinestDisplay() {
  int finest = 0, width = 0;
  for (int i = 0; i < SDL_GetNumVideoDisplays(); ++i) {
    SDL_DisplayMode mode;
    if (SDL_GetDesktopDisplayMode(i, &mode) == 0) finest = std::max(finest, std::min(mode.w, mode.h));
  }
  if (!isWanted || finest == 0) return std::numeric_limits<float>::infinity();
  SDL_GetWindowSize(window, &width, nullptr);  // in points, which on some displays are several pixels wide
  return float(finest) / 1080 * (width > 0 ? Pixels().x / float(width) : 1);
}

int Window::RefreshRate() {
  int display = window ? SDL_GetWindowDisplayIndex(window) : -1, fastest = 0;
  if (display < 0) return 0;
  for (int i = 0; i < SDL_GetNumDisplayModes(display); ++i) {
    SDL_DisplayMode mode;
    if (SDL_GetDisplayMode(display, i, &mode) == 0) fastest = std::max(fastest, mode.refresh_rate);
  }
  return fastest;
}

int Window::RefreshRateNow() {
  const int display = window ? SDL_GetWindowDisplayIndex(window) : -1;
  SDL_DisplayMode mode;
  return display >= 0 && SDL_GetCurrentDisplayMode(display, &mode) == 0 ? mode.refresh_rate : 0;
}

Vec2 Window::Pixels() {
  int width = 0, height = 0;
  if (window) SDL_GL_GetDrawableSize(window, &width, &height);
  return {float(width), float(height)};
}

void Window::ToggleFullScreen() {
  const bool isFull = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN_DESKTOP;
  SDL_SetWindowFullscreen(window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void Window::SetIcon(const Bitmap& picture) {
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(picture.pixels.data()), picture.width,
                                         picture.height, 32, 4 * picture.width, SDL_PIXELFORMAT_RGBA32);
  if (!surface) return;
  SDL_SetWindowIcon(window, surface);
  SDL_FreeSurface(surface);
}

void Window::Present() {
  glFlush();  // without a display, showing a picture would not even begin to draw it
  SDL_GL_SwapWindow(window);
}

}  // namespace engine
