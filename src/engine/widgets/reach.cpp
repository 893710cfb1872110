#include "engine/widgets/reach.h"

#include <algorithm>

#include "engine/draw/seen_places.h"
#include "engine/widgets/button.h"
#include "engine/widgets/fingers.h"

namespace engine {
namespace {

Rect Grown(const Rect& area, Vec2 least) {
  const Vec2 more{std::max(least.x - area.width, 0.f), std::max(least.y - area.height, 0.f)};
  return {area.x - more.x / 2, area.y - more.y / 2, area.width + more.x, area.height + more.y};
}

Rect OnScreen(const Widget& widget) {
  const Rect own = widget.Area();
  const Vec2 a = ToScreen(widget.Owner(), {own.x, own.y}),
             b = ToScreen(widget.Owner(), {own.Right(), own.Top()});
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

float Distance(const Rect& area, Vec2 from) {
  const Vec2 nearest{std::clamp(from.x, area.x, area.Right()), std::clamp(from.y, area.y, area.Top())};
  return (from - nearest).Length();
}

struct Near {
  Vec2 at;
  Ref<Widget> behind;  // that was hit; what it does not hold is beside it
  Ref<Widget> found;
  float distance = thumb;

  void Visit(const Object& object) {
    if (!object.IsActive()) return;
    if (const Ref<Button> button = object.Get<Button>()) Look(*button);
    for (const Object* child : object.Children()) Visit(*child);
  }

  void Look(Button& button) {
    if (!button.IsOn()) return;
    const Rect area = OnScreen(button);
    if (std::min(area.width, area.height) >= thumb || !Grown(area, {thumb, thumb}).Contains(at)) return;
    const float away = Distance(area, at);
    if (away >= distance || (behind && !OnScreen(*behind).Contains(area.Center()))) return;
    const Ref<Widget> seen = Fingers::Hit(area.Center());
    if (!seen || !seen->Owner().IsBelow(button.Owner())) return;  // something covers it
    found = button;
    distance = away;
  }
};

}  // namespace

Rect ReachOf(const Widget& widget) {
  const Rect own = widget.Area(), seen = OnScreen(widget);
  if (seen.width <= 0 || seen.height <= 0) return own;
  return Grown(own, Vec2(thumb, thumb) * Vec2(own.width / seen.width, own.height / seen.height));
}

Ref<Widget> MeantAt(Vec2 screen) {
  const Ref<Widget> hit = Fingers::Hit(screen);
  const Ref<Button> button = hit ? hit->Owner().InParents<Button>() : nullptr;
  Near near{.at = screen, .behind = button ? Ref<Widget>(*button) : nullptr};
  for (const Camera* camera : Camera::All())
    if (camera->ownTree && !camera->target) near.Visit(camera->Owner());
  return near.found ? near.found : hit;
}

}  // namespace engine
