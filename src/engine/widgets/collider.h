// Shapes of things on the stage that can be tapped.
#pragma once
#include "engine/widgets/widget.h"

namespace engine {

// A box or, with a radius, a circle around its object's position, in units of the world.
class Collider : public Widget {
 public:
  Vec2 center;
  Vec2 size{1, 1};
  float radius = 0;
  Event<> onTap;

  bool Contains(Vec2 world) const;
  Rect Bounds() const;  // in the world

  // All of them at a point of the world, the one in front first. Valid until the scene changes.
  static const std::vector<Collider*>& At(Vec2 world);

  bool Takes() const override { return true; }
  void Up(const Finger& finger, bool inside) override;

 private:
  void Enabled() override;
  void Disabled() override;

  FIELDS(Collider, Widget, center, size, radius, onTap)
};

}  // namespace engine
