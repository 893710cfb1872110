/*
 * Switches the layout, picture or scale of an object when the screen changes its shape. The places
 * and WidePicture keep the upright state in Created and choose between it and their own values in
 * Apply, which runs again each time the screen is resized. FillsParent scales by the rectangle
 * above it and also watches for a picture of a new size.
 */
#include "ui/widgets/wide.h"

#include <algorithm>

#include "engine/assets/assets.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite.h"
#include "engine/input/window_input.h"
#include "engine/widgets/canvas.h"

namespace quorvel {

REGISTER(OtherPlace)
REGISTER(WidePlace)
REGISTER(TouchPlace)
REGISTER(WidePicture)
REGISTER(FillsParent)

// In a canvas that stays upright nothing ever is.
bool IsWide(const Object& object) {
  const Vec2 screen = Screen::The().Size();
  if (screen.x <= screen.y) return false;
  // The nearest canvas decides, beginning with the object itself; without one the shape of the
  // screen is enough.
  for (const Object* at = &object; at; at = at->Parent())
    if (auto canvas = at->Get<Canvas>()) return !canvas->StaysUpright();
  return true;
}

// Of the world on a 9:16 screen, or a 16:9 one. A narrower one shows it larger, to its full height.
static float SeenWidth() {
  const Vec2 screen = Screen::The().Size();
  const float usual = screen.x > screen.y ? 16 / 9.f : 9 / 16.f;
  // A screen of 1080 by 2400 gives 0.45 / 0.5625 = 0.8, and one wider than usual stays at 1.
  return std::min(screen.x / screen.y / usual, 1.f);
}

void OtherPlace::Created() {
  // Kept before the first Apply overwrites them, since each later Apply starts from these values
  // and not from the current ones.
  upright.position = Owner().position.Flat();
  upright.scale = Owner().scale;
  if (auto rect = Owner().Get<RectTransform>()) {
    upright.anchorMin = rect->anchorMin;
    upright.anchorMax = rect->anchorMax;
    upright.pivot = rect->pivot;
    upright.sizeDelta = rect->sizeDelta;
    upright.apart = rect->apart;
  }
  Screen::The().resized.Add(*this, [this] { Apply(); });
  Apply();  // before anything that appears with it measures its room
}

void OtherPlace::Apply() {
  const bool isWide = IsWanted();
  // A pair counts only if it has exactly two numbers; otherwise the upright value holds in the
  // other place too.
  auto choose = [isWide](const Pair& wide, Vec2 narrow) {
    return isWide && wide.size() == 2 ? Vec2(wide[0], wide[1]) : narrow;
  };
  auto rect = Owner().Get<RectTransform>();
  const float part = whole ? SeenWidth() : 1;
  const Vec2 place = choose(position, upright.position) * part;
  Owner().position = {place.x, place.y, Owner().position.z};
  Owner().scale = choose(scale, upright.scale) * part;
  if (!rect) return;
  rect->anchorMin = choose(anchorMin, upright.anchorMin);
  rect->anchorMax = choose(anchorMax, upright.anchorMax);
  rect->pivot = choose(pivot, upright.pivot);
  rect->sizeDelta = choose(sizeDelta, upright.sizeDelta);
  rect->apart = upright.apart || (isWide && apart);
}

bool TouchPlace::IsWanted() const { return WindowInput::isTouched; }

void WidePicture::Created() {
  upright = Owner().Get<Image>()->picture;
  Screen::The().resized.Add(*this, [this] { Apply(); });
}

void WidePicture::Apply() {
  Owner().Get<Image>()->picture = IsWide(Owner()) ? Assets::Load<Picture>(picture) : upright;
}

void FillsParent::Created() {
  Screen::The().resized.Add(*this, [this] { Apply(); });
}

static PicturePtr PictureOn(const Object& object) {
  if (const auto image = object.Get<Image>()) return image->picture;
  const auto film = object.Get<Sprite>();
  return film ? film->picture : nullptr;
}

void FillsParent::Frame() {
  const PicturePtr picture = PictureOn(Owner());
  // Frames without a picture, or with one of the size already used, cost no new layout.
  if (!picture || picture->size == size) return;
  Owner().Get<RectTransform>()->sizeDelta = size = picture->size;
  Apply();
}

void FillsParent::Apply() {
  const RectTransform* above = RectTransform::Of(Owner().Parent());
  if (!above) return;
  const Vec2 parts = above->Size() / size;
  // A drawing of 1200 by 1280 in a rectangle of 600 by 1280 has the parts 0.5 and 1: inside it
  // takes 0.5 and is seen whole, otherwise it takes 1 and sticks out at the sides.
  const float scale = isInside ? std::min(parts.x, parts.y) : std::max(parts.x, parts.y);
  Owner().scale = {scale, scale};
}

}  // namespace quorvel
