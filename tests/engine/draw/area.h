// A rectangle for objects of these tests, as widgets have one.
#pragma once
#include "engine/objects/object.h"

struct TestArea : engine::Component, engine::Anchoring {
  engine::Rect area;
  engine::Vec2 Anchor() const override { return {}; }
  engine::Rect Area() const override { return area; }
  void Stretch() override {}

  FIELDS(TestArea, engine::Component, area)
};
