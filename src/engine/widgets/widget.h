// What fingers can touch.
#pragma once
#include "engine/draw/painter.h"

namespace engine {

// A finger on a widget, in the widget's own space.
struct Finger {
  int id = 0;
  Vec2 at;
  Vec2 moved;  // since the frame before
};

// A component that covers its object's area. It is hit unless another one is drawn over it there. A finger
// that comes down belongs to the widget it hits, or to the nearest one above that takes fingers, until it
// lifts.
class Widget : public Visual {
 public:
  bool touchable = true;  // otherwise fingers reach what lies below

  Rect Area() const;  // 100 x 100 around the position of an object without a rectangle
  void Draw(Painter&) override {}

  virtual bool Takes() const { return false; }
  virtual void Down(const Finger&) {}
  virtual void Move(const Finger&) {}
  virtual void Up(const Finger&, bool /*inside*/) {}  // inside: no other widget lies under the finger now
  virtual void Lost() {}                              // the finger was taken away: nothing was meant

  // A finger that moves on goes to the first widget above that follows such a movement, unless its owner
  // keeps it.
  virtual bool Keeps() const { return false; }
  virtual bool Follows(Vec2 /*way*/) const { return false; }
  virtual bool Catches() const {
    return false;
  }  // takes even fingers that hit a widget below: it is in motion
  virtual bool Wheel(Vec2 /*notches*/) { return false; }  // false: for somebody above
  virtual bool Steer(Vec2 /*way*/) { return false; }      // an arrow key; false: it leads on to others
  virtual bool Clips() const { return false; }            // what lies below shows only inside

  FIELDS(Widget, Visual, touchable)
};

}  // namespace engine
