// Which widget a finger means where small ones lie close together.
#include <algorithm>

#include "engine/draw/camera.h"
#include "engine/widgets/button.h"
#include "engine/widgets/fingers.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/reach.h"
#include "engine/widgets/slider.h"

namespace engine {
namespace {

// 0 on what is drawn, 1 where a thumb's width around it ends: of two neighbours, the smaller one has more of
// the room between them.
float Farness(const Rect& area, Vec2 from) {
  const auto along = [](float at, float low, float length) {
    const float outside = std::max(low - at, at - low - length);
    return outside > 0 ? outside / ((thumb - length) / 2) : 0;
  };
  return std::max(along(from.x, area.x, area.width), along(from.y, area.y, area.height));
}

struct Near {
  Vec2 at;
  Ref<Widget> behind;  // that was hit; what it does not hold is beside it
  Ref<Widget> found;
  float farness = 2;

  void Visit(const Object& object) {
    if (!object.IsActive()) return;
    if (const Ref<Button> button = object.Get<Button>()) Look(*button);
    for (const Object* child : object.Children()) Visit(*child);
  }

  void Look(Button& button) {
    if (!button.IsOn()) return;
    const Rect area = OnScreen(button);
    if (std::min(area.width, area.height) >= thumb || !ReachOnScreen(button).Contains(at)) return;
    const float away = Farness(area, at);
    if (away >= farness || (behind && !OnScreen(*behind).Contains(area.Center()))) return;
    const Ref<Widget> seen = Fingers::Hit(area.Center());
    if (!seen || !seen->Owner().IsBelow(button.Owner())) return;  // something covers it
    found = button;
    farness = away;
  }
};

// It may lie on a row that is a small button, too, or close beside one.
bool IsForItself(const Widget& hit) {
  return hit.Owner().InParents<InputField>() || hit.Owner().InParents<Slider>();
}

}  // namespace

Ref<Widget> MeantAt(Vec2 screen) {
  const Ref<Widget> hit = Fingers::Hit(screen);
  if (hit && IsForItself(*hit)) return hit;
  const Ref<Button> button = hit ? hit->Owner().InParents<Button>() : nullptr;
  Near near{.at = screen, .behind = button ? Ref<Widget>(*button) : nullptr};
  for (const Camera* camera : Camera::All())
    if (camera->ownTree && !camera->target) near.Visit(camera->Owner());
  return near.found ? near.found : hit;
}

}  // namespace engine
