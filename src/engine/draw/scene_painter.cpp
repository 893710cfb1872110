#include "scene_painter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <unordered_map>

#include "engine/draw/text.h"
#include "engine/objects/log.h"
#include "engine/objects/world.h"

namespace engine {

REGISTER(Visual)
REGISTER(Tinted)

namespace {

struct Corners {
  Vec2 points[4];
  explicit Corners(const Rect& r)
      : points{{r.x, r.y}, {r.Right(), r.y}, {r.Right(), r.Top()}, {r.x, r.Top()}} {}
};

// By parts of its own size, on each side.
Rect Grow(const Rect& r, float x, float y) {
  return {r.x - r.width * x, r.y - r.height * y, r.width * (1 + 2 * x), r.height * (1 + 2 * y)};
}

// Asked of every component in every frame, which is too often for a dynamic_cast.
Visual* AsVisual(Component* component) {
  static std::unordered_map<const std::type_info*, bool> visuals;
  const auto [known, isNew] = visuals.try_emplace(&typeid(*component));
  if (isNew) known->second = dynamic_cast<Visual*>(component);
  return known->second ? static_cast<Visual*>(component) : nullptr;
}

}  // namespace

void ScenePainter::Paint(const Camera& camera, const Texture& picture) {
  camera_ = &camera;
  height_ = float(picture.Height());
  scope_ = {.view = camera.View()};
  pixel_ = camera.ownTree ? 1 : 0.01f;
  const Anchoring* area = camera.ownTree ? camera.Owner().Anchored() : nullptr;
  eye_ = camera.Owner().WorldPlacement()(area ? area->Area().Center() : Vec2());
  Object& top = camera.ownTree ? camera.Owner() : *World::The().ActiveScene().Parent();
  here_ = top.Parent() ? top.Parent()->WorldPlacement() : Placement();
  Visit(top);
}

void ScenePainter::Visit(Object& object) {
  if (!object.IsActive()) return;
  Placement outerPlace = here_;
  Scope outerScope = scope_;
  const float outerPixel = pixel_;
  const Vec2 outerEye = eye_;
  here_ = here_ * object.LocalPlacement();
  if (camera_->layers >> object.layer & 1) ShowVisuals(object);
  for (Object* child : object.Children())
    if (!Camera::HasOwn(*child)) Visit(*child);
  here_ = outerPlace;
  scope_ = outerScope;
  pixel_ = outerPixel;
  eye_ = outerEye;
}

void ScenePainter::ShowVisuals(const Object& object) {
  visuals_.clear();
  for (Component* component : object.Components())
    if (auto* visual = component->IsOn() ? AsVisual(component) : nullptr) visuals_.push_back(visual);
  if (visuals_.empty()) return;
  Stand();
  for (Visual* visual : visuals_) Show(*visual, &Visual::Prepare);
  for (Visual* visual : visuals_)
    if (visual->IsOn()) Show(*visual, &Visual::Draw);
}

void ScenePainter::Show(Visual& visual, void (Visual::*part)(Painter&)) {
  state_ = {};
  glow_ = false;
  order_ = visual.order;
  try {
    (visual.*part)(*this);
  } catch (const std::exception& error) {
    LogError(visual.Owner().name + " cannot be drawn and is left out from now on: " + error.what());
    visual.SetOn(false);
  }
}

void ScenePainter::Move(const Placement& by) {
  here_ = here_ * by;
  Stand();
}

void ScenePainter::StandUp() {
  scope_.view = scope_.view.StoodUp(here_.Origin());
  Stand();
}

void ScenePainter::Add(const Texture* texture, const Vec2 corners[4], const Vec2 uv[4], const Rect& whole,
                       const Color& color) {
  Vec3 seen[4];
  for (int i = 0; i < 4; ++i) seen[i] = hereInView_(corners[i]);
  state_.clipped = scope_.clipped;
  state_.clip = scope_.clip;
  renderer_.Quad(order_ + scope_.lift, state_, texture, seen, uv, whole, color * scope_.tint, glow_);
}

void ScenePainter::Quad(const Texture* texture, const Vec2 corners[4], Rect uv, const Color& color) {
  Add(texture, corners, Corners(uv).points, uv, color);
}

// Scenery goes on at its sides for wide screens: most of it stands beside an upright one.
void ScenePainter::Tiles(const Texture* texture, const Placement& at, const Rect& whole,
                         std::span<const Tile> tiles, const Color& color) {
  const Projection view = hereInView_.On(at);
  const auto seen = [&view](const Rect& area) {
    const Corners corners(area);
    return std::array{view(corners.points[0]), view(corners.points[1]), view(corners.points[2]),
                      view(corners.points[3])};
  };
  if (Renderer::IsOutside(seen(whole).data())) return;
  state_.clipped = scope_.clipped;
  state_.clip = scope_.clip;
  const Color tinted = color * scope_.tint;
  for (auto& tile : tiles)
    renderer_.Quad(order_ + scope_.lift, state_, texture, seen(tile.area).data(), Corners(tile.uv).points,
                   tile.uv, tinted, glow_);
}

void ScenePainter::Part(const Picture& picture, Rect area, const Vec2 places[4], const Color& color) {
  Vec2 corners[4], uv[4];
  for (int i = 0; i < 4; ++i) {
    corners[i] = Vec2(area.x, area.y) + places[i] * Vec2(area.width, area.height);
    uv[i] = Vec2(picture.uv.x, picture.uv.y) + places[i] * Vec2(picture.uv.width, picture.uv.height);
  }
  Add(picture.texture.get(), corners, uv, picture.uv, color);
}

// An object that swells and shrinks must not ask for new letters in every frame, so its own scale counts in
// wide steps. At rest it is 1, and letters meet the pixels of the picture exactly.
float ScenePainter::Sharpness() const {
  auto unit = [&](const Projection& to) {  // the height of one pixel, half the picture being 1
    Vec3 middle = to(Vec3());
    return std::hypot(to.across.y * camera_->PictureSize().x / camera_->PictureSize().y, to.up.y) /
           std::max(middle.z, 0.1f);
  };
  float plain = unit(scope_.view), here = unit(hereInView_);
  float steps = std::round(2 * std::log2(std::max(here / plain, 0.01f)));
  return plain * pixel_ * height_ / 2 * std::exp2(steps / 2);
}

void ScenePainter::Fill(Rect area, const Color& color) {
  Add(nullptr, Corners(area).points, Corners({0, 0, 1, 1}).points, {0, 0, 1, 1}, color);
}

void ScenePainter::Draw(const Picture& picture, Rect area, const Color& color) {
  if (picture.IsPanel()) return DrawPanel(picture, area, color);
  Rect uv = picture.uv;
  if (float margin = state_.material ? state_.material->Margin() : 0; margin > 0) {
    float x = margin / picture.size.x, y = margin / picture.size.y;
    area = Grow(area, x, y);
    uv = Grow(uv, x, y);
  }
  Add(picture.texture.get(), Corners(area).points, Corners(uv).points, picture.uv, color);
}

// The corners keep their size, the rims stretch one way and the middle both. A panel that is smaller than its
// rims shrinks them.
void ScenePainter::DrawPanel(const Picture& picture, const Rect& area, const Color& color) {
  auto cut = [&](float from, float length, float first, float last, float pixels, float uv, float uvLength) {
    float shrink = std::min(1.f, length / std::max((first + last) * pixel_, 1e-6f)) * pixel_;
    float size = std::max(pixels, 1e-6f);
    return std::array<std::pair<float, float>, 4>{
        {{from, uv},
         {from + first * shrink, uv + uvLength * first / size},
         {from + length - last * shrink, uv + uvLength * (1 - last / size)},
         {from + length, uv + uvLength}}};
  };
  auto xs =
      cut(area.x, area.width, picture.left, picture.right, picture.size.x, picture.uv.x, picture.uv.width);
  auto ys =
      cut(area.y, area.height, picture.bottom, picture.top, picture.size.y, picture.uv.y, picture.uv.height);
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      auto [left, u] = xs[column];
      auto [right, uEnd] = xs[column + 1];
      auto [bottom, v] = ys[row];
      auto [top, vEnd] = ys[row + 1];
      if (right <= left || top <= bottom) continue;
      Add(picture.texture.get(), Corners({left, bottom, right - left, top - bottom}).points,
          Corners({u, v, uEnd - u, vEnd - v}).points, picture.uv, color);
    }
}

void ScenePainter::Draw(const TextLayout& text, Vec2 lowerLeft) {
  for (auto& glyph : text.quads) {
    Rect area = glyph.area;
    area = {area.x * pixel_ + lowerLeft.x, area.y * pixel_ + lowerLeft.y, area.width * pixel_,
            area.height * pixel_};
    Add(glyph.page, Corners(area).points, Corners(glyph.uv).points, glyph.uv, glyph.color);
  }
}

void ScenePainter::Clip(Rect area) {
  Vec2 low{1, 1}, high{-1, -1};
  for (Vec2 corner : Corners(area).points) {
    Vec3 seen = hereInView_(corner);
    low = {std::min(low.x, seen.x / seen.z), std::min(low.y, seen.y / seen.z)};
    high = {std::max(high.x, seen.x / seen.z), std::max(high.y, seen.y / seen.z)};
  }
  if (scope_.clipped) {
    low = {std::max(low.x, scope_.clip.x), std::max(low.y, scope_.clip.y)};
    high = {std::min(high.x, scope_.clip.Right()), std::min(high.y, scope_.clip.Top())};
  }
  scope_.clipped = true;
  scope_.clip = {low.x, low.y, std::max(high.x - low.x, 0.f), std::max(high.y - low.y, 0.f)};
}

}  // namespace engine
