// A small screen with fingers, for the tests of widgets.
#pragma once
#include <gtest/gtest.h>

#include "engine/draw/screen.h"
#include "engine/input/input.h"
#include "engine/objects/world.h"
#include "engine/widgets/canvas.h"

namespace engine {

class WidgetTest : public testing::Test {
 protected:
  WidgetTest() {
    Input::The() = Input();
    Screen::The().SetOrientation(Orientation::portrait);
    canvas = Object::Make("canvas").Add<Canvas>().Owner();
  }
  // Its lower left corner and size on the screen.
  template <class T>
  T& Put(const std::string& name, Rect area, Object* parent = nullptr) {
    Object& object = Object::Make(name, parent ? parent : &*canvas);
    auto& rect = object.Add<RectTransform>();
    rect.anchorMin = rect.anchorMax = rect.pivot = {0, 0};
    rect.sizeDelta = {area.width, area.height};
    object.position = Vec2(area.x, area.y);
    return object.GetOrAdd<T>();
  }

  void Frame(int frames = 1) {
    for (int i = 0; i < frames; ++i) {
      Input::The().BeginFrame();
      world.Frame(1 / 60.f);
    }
  }
  void Finger(InputEvent::Kind kind, Vec2 at, int id = 0) {
    Input::The().Feed({.kind = kind, .id = id, .position = at});
    Frame();
  }
  void Tap(Vec2 at) {
    Finger(InputEvent::down, at);
    Finger(InputEvent::up, at);
  }
  void Drag(Vec2 from, Vec2 by, int steps = 5) {
    Finger(InputEvent::down, from);
    for (int i = 1; i <= steps; ++i) Finger(InputEvent::move, from + by * (float(i) / float(steps)));
  }
  void Key(int key) {
    Input::The().Feed({.kind = InputEvent::keyDown, .id = key});
    Input::The().Feed({.kind = InputEvent::keyUp, .id = key});
    Frame(2);
  }
  void Type(const std::string& text) {
    Input::The().Feed({.kind = InputEvent::text, .name = text});
    Frame();
  }

  World world;
  Ref<Object> canvas;
};

}  // namespace engine
