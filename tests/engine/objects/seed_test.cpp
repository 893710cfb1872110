#include <gtest/gtest.h>

#include "engine/objects/world.h"

using namespace engine;

TEST(Object, WorldPlacementFollowsItsParents) {
  World world;
  Object& parent = Object::Make("parent");
  parent.position = {10, 0};
  parent.rotation = 90;
  Object& child = Object::Make("child", &parent);
  child.position = {2, 0};
  Vec2 at = child.WorldPlacement()({0, 0});
  EXPECT_NEAR(at.x, 10, 1e-4);
  EXPECT_NEAR(at.y, 2, 1e-4);
}
