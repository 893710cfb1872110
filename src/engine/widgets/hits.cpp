// What fingers meet in each frame: widgets on canvases, then colliders of the stage. And the back key.
#include "engine/draw/group.h"
#include "engine/input/keys.h"
#include "engine/widgets/back_key.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/collider.h"
#include "engine/widgets/fingers.h"

namespace engine {
namespace {

// Finds the widget that is drawn last at a point.
struct Search {
  Widget* found = nullptr;
  int order = INT32_MIN;

  // `point` is in the space around the object. Most objects lie elsewhere and have nothing below them, which
  // is settled before their components are looked at.
  void Visit(const Object& object, Vec2 point, int lift) {
    Placement place = object.LocalPlacement();
    if (place.xx * place.yy == place.yx * place.xy) return;  // flat: nothing to be seen
    Vec2 at = place.Inverse()(point);
    const Anchoring* anchored = object.Anchored();
    bool inside = anchored && anchored->Area().Contains(at);
    if (!inside && object.Children().empty()) return;

    for (Component* component : object.Components())
      if (!Admits(*component, inside, lift)) return;
    auto& children = object.Children();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
      if ((*child)->IsActive()) Visit(**child, at, lift);
    if (inside) Look(object, lift);
  }

  // Whether fingers reach what lies below this component's object.
  static bool Admits(const Component& component, bool inside, int& lift) {
    if (!component.IsOn()) return true;
    if (auto* widget = dynamic_cast<const Widget*>(&component)) return inside || !widget->Clips();
    auto* group = dynamic_cast<const Group*>(&component);
    if (!group) return true;
    lift += group->order;
    return group->touchable && (inside || !group->clips);
  }

  void Look(const Object& object, int lift) {
    for (Component* component : object.Components()) {
      auto* widget = dynamic_cast<Widget*>(component);
      if (!widget || !widget->touchable || !widget->IsOn() || widget->order + lift <= order) continue;
      found = widget;
      order = widget->order + lift;
    }
  }
};

Widget* HitBelow(const Object& root, Vec2 worldPoint) {
  Search search;
  search.Visit(root, root.Parent()->WorldPlacement().Inverse()(worldPoint), 0);
  return search.found;
}

Widget* HitInWorld(Vec2 point) {
  for (const Canvas* canvas : Canvas::InWorld())
    if (Widget* found = HitBelow(canvas->Owner(), point)) return found;
  for (Collider* collider : Collider::At(point))
    if (collider->touchable) return collider;
  return nullptr;
}

}  // namespace

Ref<Widget> Fingers::Hit(Vec2 screen) {
  auto& cameras = Camera::All();
  for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
    if ((*camera)->target) continue;
    Vec2 point = (*camera)->ScreenToWorld(screen).Flat();
    Widget* found = (*camera)->ownTree ? HitBelow((*camera)->Owner(), point) : HitInWorld(point);
    if (found) return found;
  }
  return nullptr;
}

// ---- each frame ----
void Fingers::Frame() {
  std::erase_if(held_, [](const Held& held) { return held.lifted; });
  for (const Touch& touch : Input::The().Touches()) {
    try {
      Follow(touch);
    } catch (...) {  // the other fingers still count
      LogFailure(Under(touch.id).Get(), "finger");
    }
  }
  Point();
  if (Input::The().Scrolled() != Vec2()) TurnWheel();
  if (Input::The().KeyDown(Key::escape)) BackKey::Press();
}

}  // namespace engine
