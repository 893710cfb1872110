#include "play/player_move_controller.h"

#include <gtest/gtest.h>

#include "engine/objects/world.h"

using namespace quorvel;

static Object& Place(const char* name, Vec3 at) {
  Object& made = Object::Make(name);
  made.position = at;
  return made;
}

TEST(PlayerMoveController, FollowsTheStickAsFarAsItsCorners) {
  World world;
  auto& stick = Object::Make("stick").Add<Joystick>();
  Object& boat = Place("boat", {});
  Object &from = Place("lower left", {-2, -1}), &to = Place("upper right", {30, 1});
  Object::Make("mover").Add<PlayerMoveController>([&](PlayerMoveController& made) {
    const ClassInfo& info = ClassOf<PlayerMoveController>();
    SetField(info, &made, "inputControl", Ref<Joystick>(stick));
    SetField(info, &made, "target", Ref<Object>(boat));
    SetField(info, &made, "boundaryTransform1", Ref<Object>(from));
    SetField(info, &made, "boundaryTransform2", Ref<Object>(to));
  });
  stick.Down({.id = 0, .at = {500, 250}});
  EXPECT_NEAR(std::hypot(stick.Pushed().x, stick.Pushed().y), 1, 1e-5);
  for (float step : {1 / 60.f, 1 / 120.f, 1 / 120.f}) world.Frame(step);
  EXPECT_NEAR(boat.position.x, 10, 0.01) << "as far at every frame rate";
  EXPECT_EQ(boat.position.y, 1);
  stick.Up({}, true);
  world.Frame(1);
  EXPECT_NEAR(boat.position.x, 10, 0.01);
}
