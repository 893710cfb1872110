// Which widget a finger means where small ones lie close together.
#include <algorithm>

#include "engine/draw/camera.h"
#include "engine/widgets/button.h"
#include "engine/widgets/fingers.h"
#include "engine/widgets/reach.h"

namespace engine {
namespace {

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
    if (std::min(area.width, area.height) >= thumb || !ReachOnScreen(button).Contains(at)) return;
    const float away = Distance(area, at);
    if (away >= distance || (behind && !OnScreen(*behind).Contains(area.Center()))) return;
    const Ref<Widget> seen = Fingers::Hit(area.Center());
    if (!seen || !seen->Owner().IsBelow(button.Owner())) return;  // something covers it
    found = button;
    distance = away;
  }
};

}  // namespace

Ref<Widget> MeantAt(Vec2 screen) {
  const Ref<Widget> hit = Fingers::Hit(screen);
  const Ref<Button> button = hit ? hit->Owner().InParents<Button>() : nullptr;
  Near near{.at = screen, .behind = button ? Ref<Widget>(*button) : nullptr};
  for (const Camera* camera : Camera::All())
    if (camera->ownTree && !camera->target) near.Visit(camera->Owner());
  return near.found ? near.found : hit;
}

}  // namespace engine
