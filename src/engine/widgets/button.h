// Something to tap. A screen that extends the kit's button says what is its own:
//
//   {"extends": "ui/button", "name": "Play", "position": [0, -300], "components": [
//     {"type": "Button", "onTap": [{"on": "/", "do": "Home.Play"}]}]}
#pragma once
#include "engine/widgets/image.h"

namespace engine {

class Button : public Widget {
 public:
  bool usable = true;          // a locked one does nothing, but still covers what lies below
  float pressedScale = 0.93f;  // it gives way under the finger and springs back
  Vec2 pressedShift;
  PicturePtr pressedPicture, lockedPicture;  // in place of the Image of its object
  Color lockedColor{0.6f, 0.6f, 0.65f};      // dims a locked one that has no such picture
  Event<> onTap;

  static inline Event<Button&> anyTap;  // before onTap: the game's click sound

  void SetUsable(bool to) { usable = to; }
  virtual void Tap();  // what a finger does by lifting
  bool IsPressed() const { return pressed_; }
  static inline Ref<Widget> pointed;  // the widget on which the mouse stands

  bool Takes() const override { return true; }
  void Down(const Finger& finger) override;
  void Move(const Finger& finger) override;
  void Up(const Finger& finger, bool inside) override;
  void Lost() override;
  void Prepare(Painter& painter) override;
  void Draw(Painter& painter) override;

 protected:
  void Frame() override;
  void Disabled() override;

 private:
  static constexpr int nobody = -1;
  int finger_ = nobody;  // only one at a time, so that nothing is bought twice
  bool pressed_ = false;
  float sunk_ = 0, speed_ = 0;  // 1: fully pressed; below 0, it rises to the mouse

  FIELDS(Button, Widget, usable, pressedScale, pressedShift, pressedPicture, lockedPicture, lockedColor,
         onTap)
};

}  // namespace engine
