#include "show.h"

#include <algorithm>

#include "engine/assets/memory.h"
#include "engine/draw/camera.h"
#include "engine/draw/glyphs.h"
#include "engine/draw/renderer.h"
#include "engine/draw/scene_painter.h"
#include "engine/draw/screen.h"
#include "engine/draw/window.h"
#include "engine/objects/clock.h"

namespace engine {

namespace {

// Targets that effects draw into on their way, kept for the next frame.
class Spares {
 public:
  Texture& Like(const Texture& model, const Texture* butNot = nullptr) {
    auto fits = [&](const TexturePtr& spare) {
      return spare.get() != butNot && spare->Width() == model.Width() && spare->Height() == model.Height();
    };
    const auto found = std::ranges::find_if(spares_, fits);
    if (found != spares_.end()) {
      std::rotate(found, found + 1, spares_.end());
      return *spares_.back();
    }
    if (spares_.size() > 6) spares_.erase(spares_.begin());
    return *spares_.emplace_back(Texture::Target(model.Width(), model.Height()));
  }

 private:
  std::vector<TexturePtr> spares_;  // the last one used stands last: an effect may still read it
};

// Each effect reads the picture that the one before it has left; the last one draws over the destination.
void DrawWithEffects(Renderer& renderer, const std::vector<const Material*>& effects, const Camera& camera,
                     Texture& destination) {
  static Spares spares;
  Texture* picture = &spares.Like(destination);
  if (camera.clears) {
    renderer.Clear(*picture, camera.clear);
  } else {
    renderer.Copy(destination, *picture);
    renderer.Clear(destination, {0, 0, 0, 0});
  }
  renderer.Render(*picture);
  for (auto* effect : effects) {
    bool last = effect == effects.back();
    Texture* next = last ? &destination : &spares.Like(destination, picture);
    if (!last) renderer.Clear(*next, {0, 0, 0, 0});
    renderer.Filter(*picture, *effect, *next);
    picture = next;
  }
}

const std::vector<const Material*>& EffectsOf(const Camera& camera) {
  static std::vector<const Material*> effects;
  effects.clear();
  for (auto& effect : camera.effects)
    if (effect && !effect->ChangesNothing()) effects.push_back(effect.get());
  return effects;
}

void Paint(const Camera& camera, const Texture& picture) {
  static ScenePainter painter(Renderer::The());  // keeps its room from frame to frame
  painter.Paint(camera, picture);
}

void DrawCamera(const Camera& camera, Texture& destination) {
  Renderer& renderer = Renderer::The();
  if (camera.clears) renderer.Clear(destination, camera.clear);
  Paint(camera, destination);
  auto& effects = EffectsOf(camera);
  if (effects.empty()) return renderer.Render(destination);
  DrawWithEffects(renderer, effects, camera, destination);
}

// While time stands still, so does the world below the screens: a paused song. It is drawn into a picture
// that stands for it as long as it looks the same. What no quad tells, such as the light of an effect,
// follows within a second.
class StandingWorld {
 public:
  // Shows it, and tells of how many cameras, the first ones, that picture is.
  std::size_t Show(Texture& screen) {
    const auto& cameras = Camera::All();
    const auto isOfScreens = [](const Camera* camera) { return camera->ownTree || camera->target; };
    const std::size_t count = std::size_t(std::ranges::find_if(cameras, isOfScreens) - cameras.begin());
    const std::size_t before = std::exchange(looks_, Time().scale == 0 ? LooksOf(count, screen) : 0);
    if (looks_ == 0 || looks_ != before) return picture_ = nullptr, 0;
    const bool isSize =
        picture_ && picture_->Width() == screen.Width() && picture_->Height() == screen.Height();
    if (!isSize || Time().real > drawn_ + 1) Draw(count, screen);
    Renderer::The().Copy(*picture_, screen);
    return count;
  }

 private:
  static std::size_t LooksOf(std::size_t count, const Texture& screen) {
    std::size_t all = count;
    for (std::size_t i = 0; i < count; ++i) {
      Paint(*Camera::All()[i], screen);
      all = all * 31 + Renderer::The().Looks();
      Renderer::The().Forget();
    }
    return all;
  }
  void Draw(std::size_t count, const Texture& screen) {
    picture_ = Texture::Target(screen.Width(), screen.Height());
    Renderer::The().Clear(*picture_, {0, 0, 0, 1});
    for (std::size_t i = 0; i < count; ++i) DrawCamera(*Camera::All()[i], *picture_);
    drawn_ = Time().real;
  }

  TexturePtr picture_;
  double drawn_ = 0;
  std::size_t looks_ = 0;
};

void DrawCameras(Texture& screen) {
  static StandingWorld standing;
  GlyphPages::The().BeginFrame();
  Renderer::The().Clear(screen, {0, 0, 0, 1});
  const auto& cameras = Camera::All();
  for (std::size_t i = standing.Show(screen); i < cameras.size(); ++i)
    DrawCamera(*cameras[i], cameras[i]->target ? *cameras[i]->target : screen);
}

Texture& DrawScreen(Vec2 pixels) {
  static TexturePtr screen;
  int width = int(pixels.x), height = int(pixels.y);
  if (!screen || screen->Width() != width || screen->Height() != height)
    screen = Texture::Target(width, height);
  DrawCameras(*screen);
  return *screen;
}

// An effect that changes what other cameras have drawn has to read it.
bool ReadsTheScreen() {
  return std::ranges::any_of(Camera::All(), [](const Camera* camera) {
    return !camera->target && !camera->clears && !EffectsOf(*camera).empty();
  });
}

// Out of focus: halved again and again, and doubled on the way back, which leaves no corners.
const Texture& Blurred(const Texture& picture) {
  constexpr int halvings = 8, doublings = 5;
  static std::vector<TexturePtr> sizes;
  if (sizes.empty() || sizes[0]->Width() != picture.Width() / 2 ||
      sizes[0]->Height() != picture.Height() / 2) {
    sizes.clear();
    for (int i = 1; i <= halvings; ++i)
      sizes.push_back(Texture::Target(std::max(picture.Width() >> i, 1), std::max(picture.Height() >> i, 1)));
  }
  const Texture* last = &picture;
  auto pass = [&last](Texture& next) {
    Renderer::The().Copy(*last, next);
    last = &next;
  };
  for (auto& half : sizes) pass(*half);
  for (int i = 2; i < 2 + doublings; ++i) pass(*sizes[halvings - i]);
  return *last;
}

// In a window of another shape the game's own lights run out into a violet night beside it.
void ShowSurroundings(const Texture& picture, const Rect& shown, Vec2 window) {
  const Texture& blurred = Blurred(picture);
  Renderer& renderer = Renderer::The();
  renderer.Show(blurred, {0, 0, shown.x, window.y}, {-1, 0});
  renderer.Show(blurred, {shown.Right(), 0, window.x - shown.Right(), window.y}, {1, 0});
  renderer.Show(blurred, {0, 0, window.x, shown.y}, {0, -1});
  renderer.Show(blurred, {0, shown.Top(), window.x, window.y - shown.Top()}, {0, 1});
}

// The software driver holds on to all that its latest pictures were drawn from: when a song is over, to a
// whole stage. A few small pictures take their place.
void LetDriverForget() {
  constexpr std::size_t much = 8 << 20;
  if (Texture::deleted < much) return;
  Texture::deleted = 0;
  static const TexturePtr one = Texture::Target(64, 64), other = Texture::Target(64, 64);
  for (int i = 0; i < 4; ++i) {
    Renderer::The().Copy(*one, *other);
    Renderer::The().Copy(*other, *one);
  }
  ReturnMemory();
}

}  // namespace

void DrawFrame() {
  LetDriverForget();
  constexpr float unseen = 2;  // pixels that rounding leaves beside the picture
  const Vec2 window = Window::Pixels();
  const Rect shown = Screen::The().InWindow();
  const bool fills = window.x - shown.width <= unseen && window.y - shown.height <= unseen;
  if (fills && !ReadsTheScreen()) return DrawCameras(Renderer::The().TheWindow());
  const Texture& picture = DrawScreen({shown.width, shown.height});
  if (!fills) ShowSurroundings(picture, shown, window);
  Renderer::The().Show(picture, fills ? Rect{0, 0, window.x, window.y} : shown);
}

Bitmap Photograph() { return DrawScreen(Screen::The().Size()).Read(); }

Bitmap Photograph(const Camera& camera) {
  const Vec2 size = camera.PictureSize();
  const TexturePtr picture = Texture::Target(int(size.x), int(size.y));
  GlyphPages::The().BeginFrame();
  DrawCamera(camera, *picture);
  return picture->Read();
}

}  // namespace engine
