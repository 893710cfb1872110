#include "show.h"

#include <algorithm>

#include "engine/draw/camera.h"
#include "engine/draw/glyphs.h"
#include "engine/draw/renderer.h"
#include "engine/draw/scene_painter.h"
#include "engine/draw/screen.h"
#include "engine/draw/window.h"

namespace engine {

namespace {

// Targets that effects draw into on their way, kept for the next frame.
class Spares {
 public:
  Texture& Like(const Texture& model, const Texture* butNot = nullptr) {
    for (auto& spare : spares_)
      if (spare.get() != butNot && spare->Width() == model.Width() && spare->Height() == model.Height())
        return *spare;
    if (spares_.size() > 6) spares_.erase(spares_.begin());
    return *spares_.emplace_back(Texture::Target(model.Width(), model.Height()));
  }

 private:
  std::vector<TexturePtr> spares_;
};

// Each effect reads the picture that the one before it has left; the last one draws over the destination.
void DrawWithEffects(Renderer& renderer, const std::vector<const Material*>& effects, const Color& ground,
                     Texture& destination) {
  static Spares spares;
  Texture* picture = &spares.Like(destination);
  renderer.Clear(*picture, ground);
  renderer.Render(*picture);
  for (auto* effect : effects) {
    bool last = effect == effects.back();
    Texture* next = last ? &destination : &spares.Like(destination, picture);
    if (!last) renderer.Clear(*next, {0, 0, 0, 0});
    renderer.Filter(*picture, *effect, *next);
    picture = next;
  }
}

void DrawCamera(const Camera& camera, Texture& screen) {
  Renderer& renderer = Renderer::The();
  Texture& destination = camera.target ? *camera.target : screen;
  if (camera.clears) renderer.Clear(destination, camera.clear);
  static ScenePainter painter(renderer);  // keeps its room from frame to frame
  painter.Paint(camera, destination);
  static std::vector<const Material*> effects;
  effects.clear();
  for (auto& effect : camera.effects)
    if (effect) effects.push_back(effect.get());
  if (effects.empty()) return renderer.Render(destination);
  DrawWithEffects(renderer, effects, camera.clears ? camera.clear : Color(0, 0, 0, 0), destination);
}

Texture& DrawScreen(Vec2 pixels) {
  static TexturePtr screen;
  int width = int(pixels.x), height = int(pixels.y);
  if (!screen || screen->Width() != width || screen->Height() != height)
    screen = Texture::Target(width, height);
  GlyphPages::The().BeginFrame();
  Renderer::The().Clear(*screen, {0, 0, 0, 1});
  for (const Camera* camera : Camera::All()) DrawCamera(*camera, *screen);
  return *screen;
}

}  // namespace

void ShowFrame() {
  Rect shown = Screen::The().InWindow();
  Renderer::The().Show(DrawScreen({shown.width, shown.height}), shown);
  Window::Present();
}

Bitmap Photograph() { return DrawScreen(Screen::The().Size()).Read(); }

}  // namespace engine
