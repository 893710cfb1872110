// A window onto something larger.
#pragma once
#include "engine/widgets/rect_transform.h"
#include "engine/widgets/widget.h"

namespace engine {

// Drags, throws and wheels its content, which shows only inside. Moving the content's position by code is
// fine.
class ScrollView : public Widget {
 public:
  Ref<RectTransform> content;  // a child
  bool horizontal = false, vertical = true;
  bool elastic = true;  // the ends give way and spring back
  Event<> onScroll;

  // Which part shows, in the way of anchors: (0, 1) is the upper left corner of the content.
  Vec2 Part() const;
  void SetPart(Vec2 part);
  void GlideTo(const Rect& place);  // in this view's own space: no further than it needs to show
  void Stop();

  void Prepare(Painter& painter) override { painter.Clip(Area()); }
  bool Clips() const override { return true; }
  bool Takes() const override { return true; }
  bool Follows(Vec2 way) const override;
  bool Catches() const override;
  void Down(const Finger& finger) override;
  void Move(const Finger& finger) override;
  void Up(const Finger& finger, bool inside) override;
  void Lost() override { finger_ = nobody; }
  bool Wheel(Vec2 notches) override;
  bool Steer(Vec2 way) override;  // to the next part, of which a piece shows now

 protected:
  void Frame() override;
  void Disabled() override;
  Rect ContentArea() const;       // in this view's own space
  float Beyond(Axis axis) const;  // how far the content must move to fill the view again
  bool Scrolls(Axis axis) const;
  void MoveContent(Vec2 by);

 private:
  void Glide(Axis axis, float step, float& speed, float& way);
  float Resisted(Axis axis, float way) const;

  static constexpr int nobody = -1;
  int finger_ = nobody;
  Vec2 speed_;     // units a second
  Vec2 dragged_;   // in this frame
  Vec2 wheelWay_;  // still to go

  FIELDS(ScrollView, Widget, content, horizontal, vertical, elastic, onScroll)
};

}  // namespace engine
