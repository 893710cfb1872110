/*
 * Moves the content behind the view by changing its position, whether for a finger, the wheel,
 * keys or code. Down, Move and Up follow one finger at a time and gather its way in dragged_.
 * Frame turns that into speed_ and, once no finger holds the view, spends speed_ and wheelWay_
 * through Glide. Movement ends in MoveContent, which calls onScroll only for a way that is not
 * zero.
 */
#include "scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/clock.h"

namespace engine {

REGISTER(ScrollView, Stop)

// ---- where the content stands ----
Rect ScrollView::ContentArea() const {
  Placement place = content->Owner().LocalPlacement();
  Rect own = content->Area();
  Vec2 low = place({own.x, own.y}), high = place({own.Right(), own.Top()});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool ScrollView::Scrolls(Axis axis) const {
  if (!(axis == Axis::x ? horizontal : vertical) || !content) return false;
  Rect view = Area(), shown = ContentArea();
  // Half a unit of tolerance, so that rounding does not make content scroll that just fits.
  return axis == Axis::x ? shown.width > view.width + 0.5f : shown.height > view.height + 0.5f;
}

// Content that is smaller than the view rests at the upper left.
float ScrollView::Beyond(Axis axis) const {
  Rect view = Area(), shown = ContentArea();
  if (axis == Axis::x) {
    // For larger content a gap at the left gives a negative way, one at the right a positive way.
    // With a view from 0 to 400 and content from -650 to 350 it is 50.
    if (shown.x > view.x || shown.width <= view.width) return view.x - shown.x;
    return std::max(view.Right() - shown.Right(), 0.f);
  }
  if (shown.Top() < view.Top() || shown.height <= view.height) return view.Top() - shown.Top();
  return std::min(view.y - shown.y, 0.f);
}

void ScrollView::MoveContent(Vec2 by) {
  if (by == Vec2()) return;
  content->Owner().position += by;
  onScroll();
}

Vec2 ScrollView::Part() const {
  Rect view = Area(), shown = ContentArea();
  auto part = [](float hidden, float before) {
    return hidden > 0 ? std::clamp(before / hidden, 0.f, 1.f) : 0;
  };
  float down = shown.height - view.height;
  return {part(shown.width - view.width, view.x - shown.x), down > 0 ? part(down, view.y - shown.y) : 1};
}

void ScrollView::SetPart(Vec2 part) {
  if (!content) return;
  Stop();
  Rect view = Area(), shown = ContentArea();
  Vec2 hidden{std::max(shown.width - view.width, 0.f), std::max(shown.height - view.height, 0.f)};
  MoveContent(Vec2(view.x, view.y) - hidden * part - Vec2(shown.x, shown.y));
  // Measured only after the first move: this takes back a part outside 0 to 1 and lifts short
  // content to the top. onScroll can therefore fire twice.
  MoveContent({horizontal ? Beyond(Axis::x) : 0, vertical ? Beyond(Axis::y) : 0});
}

// What it has to move so that this stretch shows, but never beyond its end.
static float WayToShow(float from, float to, float viewFrom, float viewTo, float allFrom, float allTo) {
  // The far end goes first if the stretch sticks out at both. With a view from 0 to 400, a stretch
  // from 500 to 600 and content ending at 550, the way is -150 instead of -200.
  if (to > viewTo) return std::max(viewTo - to, std::min(viewTo - allTo, 0.f));
  return from < viewFrom ? std::min(viewFrom - from, std::max(viewFrom - allFrom, 0.f)) : 0;
}

void ScrollView::GlideTo(const Rect& place) {
  const Rect view = Area(), all = ContentArea();
  speed_ = {};
  wheelWay_ = {WayToShow(place.x, place.Right(), view.x, view.Right(), all.x, all.Right()),
               WayToShow(place.y, place.Top(), view.y, view.Top(), all.y, all.Top())};
  if (!Scrolls(Axis::x)) wheelWay_.x = 0;
  if (!Scrolls(Axis::y)) wheelWay_.y = 0;
}

void ScrollView::Stop() { speed_ = wheelWay_ = dragged_ = {}; }

// ---- fingers ----
bool ScrollView::Follows(Vec2 way) const {
  bool sideways = std::abs(way.x) > std::abs(way.y);
  return Scrolls(sideways ? Axis::x : Axis::y);
}

bool ScrollView::Catches() const {
  constexpr float slow = 150;  // who taps now means what stands there
  // Down clears the speed, so this has to be asked before the finger is handed over.
  return finger_ == nobody && speed_.Length() > slow;
}

void ScrollView::Down(const Finger& finger) {
  if (finger_ != nobody) return;
  finger_ = finger.id;
  Stop();
}

void ScrollView::Move(const Finger& finger) {
  if (finger.id != finger_ || !content) return;
  Vec2 way{Resisted(Axis::x, finger.moved.x), Resisted(Axis::y, finger.moved.y)};
  dragged_ += way;
  MoveContent(way);
}

// Beyond its end the content follows the finger less and less.
float ScrollView::Resisted(Axis axis, float way) const {
  if (!Scrolls(axis)) return 0;
  float length = axis == Axis::x ? Area().width : Area().height;
  float beyond = Beyond(axis);
  if (!elastic) {
    float room = axis == Axis::x
                     ? (way > 0 ? Area().x - ContentArea().x : Area().Right() - ContentArea().Right())
                     : (way > 0 ? Area().y - ContentArea().y : Area().Top() - ContentArea().Top());
    return way > 0 ? std::min(way, std::max(room, 0.f)) : std::max(way, std::min(room, 0.f));
  }
  // Moving back towards the end is not resisted. At 100 beyond in a view of 400, a further 10
  // becomes 3.75.
  if (beyond * way >= 0) return way;
  return way * 0.5f * std::max(1 - std::abs(beyond) / length, 0.f);
}

void ScrollView::Up(const Finger& finger, bool) {
  if (finger.id == finger_) finger_ = nobody;
}

bool ScrollView::Wheel(Vec2 notches) {
  constexpr float notch = 140;
  Vec2 way{notches.x * -notch, notches.y * -notch};
  if (!Scrolls(Axis::y) && way.x == 0) way = {-way.y, 0};  // a plain wheel turns a sideways list too
  if (!Scrolls(Axis::x)) way.x = 0;
  if (!Scrolls(Axis::y)) way.y = 0;
  if (way == Vec2()) return false;
  // A throw still under way would add to the notches, so it ends here.
  speed_ = {};
  wheelWay_ += way;
  return true;
}

bool ScrollView::Steer(Vec2 way) {
  const Rect view = Area();
  constexpr float part = 0.6f,
                  rim = 0.15f;  // nobody presses a key for a rim: it comes, and the arrow leads on
  GlideTo({view.x + way.x * view.width * part, view.y + way.y * view.height * part, view.width, view.height});
  // The glide is set in either case; the result only tells whether it is worth the key. In a view
  // 400 high a full step is 240, and a rest of 60 or less gives false.
  return std::abs(wheelWay_.x) > view.width * rim || std::abs(wheelWay_.y) > view.height * rim;
}

// ---- movement of its own ----
void ScrollView::Frame() {
  if (!content) return;
  // The lower bound keeps 1 / step finite, the upper one keeps the spring in Glide steady after a
  // long frame.
  float step = std::clamp(Time().unscaledStep, 0.001f, 0.03f);
  if (finger_ != nobody) {  // how fast the finger is, should it lift now
    // Half old, half new, so one uneven frame does not decide the throw. Emptying dragged_ lets
    // the speed fall by half each frame while the finger rests.
    speed_ += (std::exchange(dragged_, {}) * (1 / step) - speed_) * 0.5f;
    return;
  }
  Vec2 way;
  if (horizontal) Glide(Axis::x, step, speed_.x, way.x);
  if (vertical) Glide(Axis::y, step, speed_.y, way.y);
  MoveContent(way);
}

void ScrollView::Glide(Axis axis, float step, float& speed, float& way) {
  float& wheel = axis == Axis::x ? wheelWay_.x : wheelWay_.y;
  float beyond = Beyond(axis);
  if (wheel == 0 && speed == 0 && beyond == 0) return;
  if (beyond != 0) {
    constexpr float pull = 16;  // a spring that does not swing
    // Without this snap the spring would creep towards the end for many frames.
    if (!elastic || (std::abs(beyond) < 0.5f && std::abs(speed) < 20)) {
      way = beyond;
      speed = wheel = 0;
      return;
    }
    wheel = 0;
    speed += (beyond * pull * pull - speed * 2 * pull) * step;
  } else {
    // The exponential makes the slowing independent of the frame rate; a throw at 1000 units a
    // second runs some 450 units.
    speed *= std::exp(-2.2f * step);
    if (std::abs(speed) < 15) speed = 0;
  }
  // Covers a share of what is left: of 140 about 35 in a frame of 0.016 seconds. The last half
  // unit goes at once.
  float turned = std::abs(wheel) < 0.5f ? wheel : wheel * (1 - std::exp(-18 * step));
  wheel -= turned;
  way = speed * step + turned;
}

void ScrollView::Disabled() {
  finger_ = nobody;
  Stop();
}

}  // namespace engine
