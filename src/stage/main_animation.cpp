#include "stage/main_animation.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "core/debug_log.h"
#include "engine/motion/animator.h"

namespace quorvel::Animate {

REGISTER(MainAnimation, Init, PlayAnimation, UpdateTimeline, HideAllSceneObjects)

void MainAnimation::Init() {
  shown.clear();
  atlasSprites.clear();
  document = animationJson ? ReadDocument(animationJson->text) : Document();
  framerate = document.framerate;
  currentFrame = rangeStart = 0;
  rangeEnd = std::max(document.main.duration - 1, 0);
  if (!spritemap || !spritemapJson) return;
  const float width = spritemap->size.x, height = spritemap->size.y;
  for (auto& [name, area, rotated] : ReadSpriteMap(spritemapJson->text)) {
    const Rect uv{area.x / width, 1 - area.Top() / height, area.width / width, area.height / height};
    const Vec2 size = rotated ? Vec2(area.height, area.width) : Vec2(area.width, area.height);
    atlasSprites[name] = {uv, size, rotated, name.ends_with(".glow")};
  }
  DebugLog::Log("Sprite Count: ", atlasSprites.size());
}

Vec2 MainAnimation::GetScaling() const {
  const Placement& place = document.place;
  return {std::hypot(place.xx, place.xy), std::hypot(place.yx, place.yy)};
}

int MainAnimation::SpriteCount(const std::string& directory) {
  std::error_code ignored;
  int count = 0;
  for (auto& entry : std::filesystem::directory_iterator(directory, ignored)) {
    const auto& path = entry.path();
    count += path.extension() == ".png" && path.filename().string().find("spritemap") != std::string::npos;
  }
  return count;
}

// ==== which frame ====

void MainAnimation::PlayAnimation(const std::string& name) {
  for (auto& layer : document.main.layers)
    if (const auto label = std::ranges::find(layer.frames, name, &Frame::name); label != layer.frames.end()) {
      currentFrame = rangeStart = label->index;
      rangeEnd = std::max(label->index + label->duration - 1, rangeStart);
      return;
    }
  HideAllSceneObjects();
  if (const auto animator = Owner().InChildren<Animator>()) animator->Play(name);
}

void MainAnimation::UpdateTimeline() {
  shown.clear();
  steps = 0;
  ShowTimeLine(document.main, currentFrame, {document.place, {}, MaskMode::none, 0});
  currentFrame = currentFrame >= rangeEnd ? rangeStart : currentFrame + 1;
}

// ==== what stands in it ====

static constexpr int mostSteps = 20'000;

// Timelines may stand in one another, and even in themselves.
void MainAnimation::ShowTimeLine(const TimeLine& timeline, int frame, const View& view) {
  constexpr int deepest = 30;
  if (view.depth > deepest) return;
  for (auto layer = timeline.layers.rbegin(); layer != timeline.layers.rend(); ++layer) {
    if (++steps > mostSteps) return;
    View inside = view;
    if (layer->isMask) inside.mask = MaskMode::write;
    if (!layer->clippedBy.empty()) inside.mask = MaskMode::inside;
    ShowLayer(*layer, frame, inside);
  }
}

void MainAnimation::ShowLayer(const Layer& layer, int frame, const View& view) {
  if (const Animate::Frame* now = layer.At(frame))
    for (auto& element : now->elements)
      if (++steps < mostSteps) ShowElement(element, frame - element.begun, view);
}

// `frame` counts from the one in which it appears.
static int FrameIn(const Element& element, int frame, int duration) {
  switch (element.kind) {
    case Element::singleFrame: return element.firstFrame;
    case Element::playOnce: return element.firstFrame + frame;
    default: return duration > 0 ? (element.firstFrame + frame) % duration : 0;
  }
}

void MainAnimation::ShowElement(const Element& element, int frame, const View& view) {
  View inside{view.place * element.place, BlendColor(element.color, view.color), view.mask, view.depth + 1};
  if (element.kind != Element::sprite) {
    const auto symbol = document.symbols.find(element.name);
    if (symbol == document.symbols.end()) return;
    return ShowTimeLine(symbol->second, FrameIn(element, frame, symbol->second.duration), inside);
  }
  const auto sprite = atlasSprites.find(element.name);
  if (sprite == atlasSprites.end()) return;
  inside.place = inside.place * Placement{1, 0, 0, 1, element.position.x, element.position.y};
  ShowSprite(sprite->second, inside);
}

// Only a colour that is added needs a shader.
static MaterialPtr Recolouring(const FrameColorEffect& by) {
  const auto& [times, more] = by;
  if (more.r == 0 && more.g == 0 && more.b == 0) return nullptr;
  auto material = Material::Make("shaders/recolour");
  const std::pair<const char*, float> numbers[] = {{"red", times.r},      {"green", times.g},
                                                   {"blue", times.b},     {"moreRed", more.r},
                                                   {"moreGreen", more.g}, {"moreBlue", more.b}};
  for (auto& [name, number] : numbers)
    if (material) material->Set(name, number);
  return material;
}

void MainAnimation::ShowSprite(const Sprite& sprite, const View& view) {
  auto part = [](float value) { return std::clamp(value, 0.f, 1.f); };
  const MaterialPtr material = Recolouring(view.color);
  const Color by = material ? Color() : view.color.multiplier;
  const float opacity = part(view.color.multiplier.a + view.color.offset.a);
  if (opacity > 0)
    shown.push_back(
        {&sprite, view.place, {part(by.r), part(by.g), part(by.b), opacity}, material, view.mask});
}

void MainAnimation::Draw(Painter& painter) {
  if (!spritemap) return;
  for (auto& [sprite, place, color, material, mask] : shown) {
    auto corner = [&](float x, float y) {
      const Vec2 at = place({x * sprite->size.x, y * sprite->size.y});
      return Vec2(at.x, -at.y) * painter.Pixel();
    };
    const Vec2 upright[] = {corner(0, 1), corner(1, 1), corner(1, 0), corner(0, 0)};
    const Vec2 turned[] = {corner(1, 1), corner(1, 0), corner(0, 0), corner(0, 1)};
    painter.Use(material);
    painter.Use(mask);
    painter.Glow(sprite->glows);
    painter.Quad(spritemap->texture.get(), sprite->rotated ? turned : upright, sprite->uv, color);
  }
}

}  // namespace quorvel::Animate
