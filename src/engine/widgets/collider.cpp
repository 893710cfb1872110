/*
 * Keeps a list of the enabled colliders and finds those that cover a point of the world, from
 * front to back. Contains brings the point into the object's own space, while Bounds takes the
 * shape out into the world. At sorts what it finds by draw order first and by place in the tree
 * second.
 */
#include "collider.h"

#include <algorithm>

#include "engine/widgets/fingers.h"

namespace engine {

REGISTER(Collider)

static std::vector<Collider*> active;

void Collider::Enabled() {
  Fingers::The();
  active.push_back(this);
}
void Collider::Disabled() { std::erase(active, this); }

bool Collider::Contains(Vec2 world) const {
  Placement place = Owner().WorldPlacement();
  // A determinant of zero has no inverse, so this has to come before the call of Inverse.
  if (place.xx * place.yy == place.yx * place.xy) return false;  // scaled to nothing
  Vec2 from = place.Inverse()(world) - center;
  if (radius > 0) return from.Length() <= radius;
  return std::abs(from.x) <= size.x / 2 && std::abs(from.y) <= size.y / 2;
}

Rect Collider::Bounds() const {
  Placement place = Owner().WorldPlacement();
  Vec2 half = radius > 0 ? Vec2(radius, radius) : size * 0.5f, middle = place(center);
  // A turned box reaches along an axis with both of its sides: 2 by 2 at 45 degrees gives 0.71 +
  // 0.71, about 1.41 each way.
  Vec2 reach{std::abs(place.xx) * half.x + std::abs(place.yx) * half.y,
             std::abs(place.xy) * half.x + std::abs(place.yy) * half.y};
  return {middle.x - reach.x, middle.y - reach.y, reach.x * 2, reach.y * 2};
}

// ---- which one stands in front ----
static int OrderOf(const Collider& collider) {  // as what is seen of the object
  int order = collider.order;
  for (Component* component : collider.Owner().Components())
    if (auto* visual = dynamic_cast<Visual*>(component)) order = std::max(order, visual->order);
  return order;
}

static int DepthOf(const Object* object) {
  int depth = 0;
  while ((object = object->Parent())) ++depth;
  return depth;
}

static bool DrawnLater(const Object* a, const Object* b) {
  int depthA = DepthOf(a), depthB = DepthOf(b);
  bool deeper = depthA > depthB;  // of an object and one below it, the lower one is drawn later
  // Lifts the deeper one to the level of the other. If they meet there, one stands below the
  // other; if not, both climb until they are siblings.
  for (; depthA > depthB; --depthA) a = a->Parent();
  for (; depthB > depthA; --depthB) b = b->Parent();
  if (a == b) return deeper;
  while (a->Parent() != b->Parent()) a = a->Parent(), b = b->Parent();
  return a->SiblingIndex() > b->SiblingIndex();
}

const std::vector<Collider*>& Collider::At(Vec2 world) {
  // One buffer serves all calls, so the next call replaces what an earlier one returned.
  static std::vector<Collider*> found;
  found.clear();
  for (Collider* collider : active)
    if (collider->Contains(world)) found.push_back(collider);
  std::ranges::sort(found, [](const Collider* a, const Collider* b) {
    int orderA = OrderOf(*a), orderB = OrderOf(*b);
    return orderA != orderB ? orderA > orderB : DrawnLater(&a->Owner(), &b->Owner());
  });
  return found;
}

void Collider::Up(const Finger&, bool inside) {
  if (inside) onTap();
}

}  // namespace engine
