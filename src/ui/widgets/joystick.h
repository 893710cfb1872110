// A stick on the screen that a finger pushes into any direction.
#pragma once
#include "core/quorvel.h"
#include "engine/widgets/widget.h"

namespace quorvel {

class Joystick : public Widget {
 public:
  Vec2 Pushed() const { return pushed_; }  // from -1 to 1 in each direction

  bool Takes() const override { return true; }
  bool Keeps() const override { return true; }
  void Down(const Finger& finger) override { Move(finger); }
  void Move(const Finger& finger) override;
  void Up(const Finger&, bool /*inside*/) override { Push({}); }
  void Lost() override { Push({}); }

 private:
  void Disabled() override { Push({}); }
  void Push(Vec2 to);
  float Reach() const;

  Ref<Object> handle;  // in the middle of the widget while nobody touches it
  Vec2 pushed_;

  FIELDS(Joystick, Widget, handle)
};

}  // namespace quorvel
